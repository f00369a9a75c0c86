// What the account's pages explain.

export const TEXT_LOKAL =
  'Deine Daten liegen auf diesem Gerät. Ein Konto brauchst du nur, wenn du später auf mehreren Geräten arbeiten, sichern oder teilen willst.';

/**
 * Speaks of the data alone. On a device with a keyword it is not the whole story, since
 * `TEXT_WORT_WEG` says that the keyword goes.
 */
export const TEXT_ABMELDEN =
  'Beim Abmelden bleiben alle Daten auf diesem Gerät. Nur die Verbindung zum Konto wird beendet.';

/** What a device with a keyword loses with its sign-in too. */
export const TEXT_WORT_WEG =
  'Auch das Schlüsselwort wird dabei von diesem Gerät gelöscht. Schreib es vorher auf: Ohne das Wort öffnet sich beim Dienst nicht mehr, was privat ist.';

/**
 * A promise about what is stored, written out by hand: a new kind of synchronised record does not
 * appear in this list by itself.
 */
export const TEXT_DATEN =
  'Der Dienst speichert deine E-Mail-Adresse, einen Fingerabdruck deines Passworts (nie das Passwort selbst) und deinen Datenraum. Mit dem Abgleich kommen dazu: Fahrzeuge, Komponenten, Fristen, Störungen, Aktivitäten, Besatzung, Ereignisse, Zähler und Prüfergebnisse.';

/**
 * The minute between two queries is plain text here and follows no constant, so another interval
 * needs another wording. The button is quoted by its label, as it is in `erster` and `vonHand` of
 * `TEXT_RUHE`; a new label has to be changed in all three.
 */
export const TEXT_ABGLEICH =
  'Drovalin läuft im Gleichschritt auf allen Geräten, die mit demselben Konto angemeldet sind: Was du auf einem einträgst, steht auf jedem anderen, und wenn ein Gerät kaputtgeht, ist nichts verloren. Solange die App offen ist, gleicht sie von selbst ab, kurz nach einer Änderung, und fragt sonst jede Minute, ob es Neues gibt. Den ersten Abgleich auf einem neuen Gerät startest du selbst mit „Jetzt abgleichen“. Ohne Netz arbeitest du weiter wie bisher.';

/**
 * The list in brackets tells users which details leave the device only when sealed. It is tied to
 * no code, so whoever changes what is sealed has to change it here as well.
 */
export const TEXT_DATEIEN =
  'Fotos und Dokumente liegen im Dateispeicher des Dienstes in der EU. Alles Empfindliche (Notizen, Telefon, E-Mail, Adressen, Geburtsdatum, Wohnort, Nummern von Nachweisen, Namen im Reisecheck, Scans von Nachweisen und die GPS-Spur) verlässt dein Gerät nur verschlüsselt mit deinem Schlüsselwort, und der Dienst kann es nicht lesen. Ohne Schlüsselwort bleibt es auf diesem Gerät. Eine Fahrzeugübergabe nimmt weder Bilder noch die GPS-Spur mit.';

/**
 * For the entries of settings documents `teileVergleichen` bears out the rule on deletions. An
 * entry deleted here and changed elsewhere comes back as `herein`; one changed here and deleted
 * elsewhere goes out again as `hinaus`. What gives way when both sides have changed it is handed
 * over in `verdraengte`.
 */
export const TEXT_ABGLEICH_REGELN =
  'In Verläufen gilt jede Angabe, wie sie zuletzt geändert wurde, und die früheren Einträge bleiben sichtbar. Bei allem anderen gilt der Stand, der zuerst beim Dienst war, und deine eigene Fassung wird beiseitegelegt. Was auf einem Gerät gelöscht und auf einem anderen geändert wurde, bleibt. Nach dem Wiederherstellen einer Sicherung gleicht sich das Gerät beim nächsten Abgleich wieder an den Dienst an: Wo beide verschieden sind, gilt dessen Stand.';

/** Why nothing leaves the device by itself, and what to do about it. */
export const TEXT_RUHE = {
  anmeldung:
    'Deine Anmeldung ist abgelaufen. Bis du dich im Konto neu anmeldest, gleicht sich dieses Gerät nicht mehr mit deinen anderen ab.',
  fremd:
    'Auf diesem Gerät liegen Daten eines anderen Kontos. Es gleicht sich erst ab, wenn du im Konto gesagt hast, was mit ihnen geschehen soll.',
  erster:
    'Du bist angemeldet, aber der Abgleich mit deinen anderen Geräten hat noch nicht begonnen. Tippe im Konto einmal auf „Jetzt abgleichen“. Dann gehen die Daten von hier in dein Konto, und die aus deinem Konto kommen hierher. Danach geht es von selbst.',
  vonHand:
    'Der Abgleich mit deinen anderen Geräten ruht, bis du im Konto einmal auf „Jetzt abgleichen“ tippst. Danach geht er wieder von selbst.',
  falschesWort:
    'Das Schlüsselwort auf diesem Gerät ist nicht das deines Kontos. Private Angaben bleiben deshalb hier, und die von deinen anderen Geräten öffnen sich nicht. Entferne es im Konto und gib das Wort ein, das du auf dem ersten Gerät festgelegt hast.',
  wort: 'Dein Konto hat ein Schlüsselwort, das diesem Gerät fehlt. Gib es unten ein: Erst dann gleicht sich auch ab, was privat ist.',
} as const;

/**
 * The warning at the end fits how keys come about: `schluessel` derives them from the keyword
 * itself, so a forgotten word cannot be had back from there. The exception for files belongs to
 * the promise too, as a restored backup does not bring them.
 */
export const TEXT_SICHERUNG =
  'Die Sicherung enthält alle Daten dieses Geräts außer Dokumenten, Scans und Fotos, die als Dateien beim Konto liegen. Sie wird auf dem Gerät mit dem Schlüsselwort verschlüsselt, bevor sie zum Dienst geht, und er kann sie nicht lesen. Das Schlüsselwort kennst nur du. Wenn du es vergisst, kann niemand die Sicherung öffnen.';

/**
 * Nothing ties this number to the wording below: a changed text leaves it as it is until someone
 * raises it by hand.
 */
export const LESEDIENST_VERSION = 1;

/**
 * The provider, and that it does not keep the photo, are stated here, in the consent and in the
 * notice for a single photo. A change to either concerns all three texts.
 */
export const TEXT_LESEDIENST_KURZ =
  'Drovalin liest das Dokument mit dem Lesedienst von Google (Cloud Vision, Rechenzentrum in der EU). Das Foto geht kurz dorthin und wird weder dort noch bei Drovalin gespeichert. Zurück kommt nur der erkannte Text. Der Scan bleibt auf dem Gerät.';

/**
 * Spoken by the user in the first person, unlike the other texts, because it is what he agrees to.
 * It also commits the app to two things: asking again before each photo, and reading on the device
 * alone once the consent is withdrawn.
 */
export const TEXT_LESEDIENST_ZUSTIMMUNG =
  'Ich bin einverstanden, dass Fotos von Dokumenten (zum Beispiel Personalausweis, Führerschein, Fahrzeugpapiere) zum Lesen an den Dienst von Google gesendet werden. Sie werden dort nur zum Lesen verarbeitet und weder dort noch bei Drovalin gespeichert. Drovalin fragt vor jedem Foto noch einmal. Ich kann die Zustimmung jederzeit widerrufen, danach liest nur noch dieses Gerät.';

/**
 * Speaks of one photo that is about to be sent, so it belongs before the sending and does not
 * replace the general consent above.
 */
export const TEXT_LESEN_HINWEIS =
  'Dieses Foto wird jetzt zum Lesen an Google gesendet und dort nicht gespeichert.';
