-- All that the account service keeps. Whatever belongs to an account goes with it.

CREATE TABLE IF NOT EXISTS konten (
  id TEXT PRIMARY KEY,
  email TEXT NOT NULL UNIQUE,
  passwort TEXT,
  datenraum TEXT NOT NULL,
  -- A random text, new whenever the records are cleared: devices tell states and accounts apart by it.
  epoche TEXT NOT NULL,
  seq INTEGER NOT NULL DEFAULT 0
) STRICT;

CREATE TABLE IF NOT EXISTS anmeldungen (
  fingerabdruck TEXT PRIMARY KEY,
  konto TEXT NOT NULL REFERENCES konten ON DELETE CASCADE,
  kennung TEXT NOT NULL UNIQUE,
  name TEXT NOT NULL,
  erstelltAm INTEGER NOT NULL,
  laeuftAb INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS anmeldungenJeKonto ON anmeldungen (konto);
CREATE INDEX IF NOT EXISTS anmeldungenNachEnde ON anmeldungen (laeuftAb);

-- Those of them that needed no code, only a password.
CREATE TABLE IF NOT EXISTS passwortanmeldungen (
  kennung TEXT PRIMARY KEY REFERENCES anmeldungen (kennung) ON DELETE CASCADE
) STRICT;

-- One code for each address: a newer one takes the place of the older, with the password typed for it.
-- Anybody can ask for one, so that password counts only for the device on which it was typed.
DROP TABLE IF EXISTS codes;
CREATE TABLE IF NOT EXISTS anmeldecodes (
  email TEXT PRIMARY KEY,
  fingerabdruck TEXT NOT NULL,
  passwort TEXT,
  geraet TEXT,
  laeuftAb INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS anmeldecodesNachEnde ON anmeldecodes (laeuftAb);

CREATE TABLE IF NOT EXISTS bremsen (was TEXT NOT NULL, um INTEGER NOT NULL) STRICT;
CREATE INDEX IF NOT EXISTS bremsenJeWas ON bremsen (was, um);
CREATE INDEX IF NOT EXISTS bremsenNachZeit ON bremsen (um);

CREATE TABLE IF NOT EXISTS rollen (
  email TEXT PRIMARY KEY,
  name TEXT NOT NULL,
  funktion TEXT NOT NULL
) STRICT;

-- A deleted record stays as a mark without text.
CREATE TABLE IF NOT EXISTS saetze (
  konto TEXT NOT NULL REFERENCES konten ON DELETE CASCADE,
  tabelle TEXT NOT NULL,
  id TEXT NOT NULL,
  seq INTEGER NOT NULL,
  nutzlast TEXT,
  PRIMARY KEY (konto, tabelle, id)
) STRICT;
CREATE UNIQUE INDEX IF NOT EXISTS saetzeNachNummer ON saetze (konto, seq);

CREATE INDEX IF NOT EXISTS saetzeNachKennung ON saetze (konto, id);

CREATE TABLE IF NOT EXISTS dateien (
  konto TEXT NOT NULL REFERENCES konten ON DELETE CASCADE,
  tabelle TEXT NOT NULL,
  id TEXT NOT NULL,
  groesse INTEGER NOT NULL,
  verschluesselt INTEGER NOT NULL,
  am TEXT,
  inhalt BLOB NOT NULL,
  PRIMARY KEY (konto, tabelle, id)
) STRICT;

CREATE TABLE IF NOT EXISTS sicherungen (
  id TEXT PRIMARY KEY,
  konto TEXT NOT NULL REFERENCES konten ON DELETE CASCADE,
  erstelltAm INTEGER NOT NULL,
  groesse INTEGER NOT NULL,
  app TEXT NOT NULL,
  teile INTEGER NOT NULL,
  summe TEXT NOT NULL,
  fertig INTEGER NOT NULL DEFAULT 0
) STRICT;
CREATE INDEX IF NOT EXISTS sicherungenJeKonto ON sicherungen (konto);

CREATE TABLE IF NOT EXISTS sicherungsteile (
  sicherung TEXT NOT NULL REFERENCES sicherungen ON DELETE CASCADE,
  nr INTEGER NOT NULL,
  daten BLOB NOT NULL,
  PRIMARY KEY (sicherung, nr)
) STRICT;

-- A person over board. `daten` is absent while only a note of another device has arrived.
CREATE TABLE IF NOT EXISTS notrufe (
  konto TEXT NOT NULL REFERENCES konten ON DELETE CASCADE,
  kennung TEXT NOT NULL,
  geraet TEXT NOT NULL,
  daten TEXT,
  um INTEGER NOT NULL,
  abgesetztAm INTEGER,
  beendet INTEGER NOT NULL DEFAULT 0,
  PRIMARY KEY (konto, kennung)
) STRICT;
CREATE INDEX IF NOT EXISTS notrufeNachZeit ON notrufe (konto, um);

-- The latest sealed position of each alarm of a watch.
CREATE TABLE IF NOT EXISTS wachalarme (
  konto TEXT NOT NULL REFERENCES konten ON DELETE CASCADE,
  geraet TEXT NOT NULL,
  alarmAm INTEGER NOT NULL,
  am INTEGER NOT NULL,
  daten TEXT,
  beendet INTEGER NOT NULL DEFAULT 0,
  PRIMARY KEY (konto, geraet, alarmAm)
) STRICT;
CREATE INDEX IF NOT EXISTS wachalarmeOffen ON wachalarme (konto, am)
  WHERE beendet = 0 AND daten IS NOT NULL;

-- Watches that another device has ended.
CREATE TABLE IF NOT EXISTS fernenden (
  konto TEXT NOT NULL REFERENCES konten ON DELETE CASCADE,
  geraet TEXT NOT NULL,
  seit INTEGER NOT NULL,
  PRIMARY KEY (konto, geraet, seit)
) STRICT;

CREATE TABLE IF NOT EXISTS nachrichtenziele (
  ziel TEXT PRIMARY KEY,
  konto TEXT NOT NULL REFERENCES konten ON DELETE CASCADE,
  geraet TEXT NOT NULL,
  art TEXT NOT NULL
) STRICT;

-- Answers of the research service by their question. Nothing tells who asked.
CREATE TABLE IF NOT EXISTS checks (
  frage TEXT PRIMARY KEY,
  antwort TEXT NOT NULL,
  stand TEXT NOT NULL
) STRICT;

-- The records with what each hangs on and its place there, so that one of them is found without reading
-- the others. The checks of days hang together, in the order of their time.
DROP INDEX IF EXISTS saetzeNachBezug;
DROP VIEW IF EXISTS bezuege;
CREATE VIEW bezuege AS SELECT konto, tabelle, id, seq, nutzlast,
  CASE tabelle
    WHEN 'verlaeufe' THEN (nutzlast ->> 'objektTyp') || '/' || (nutzlast ->> 'objektId')
    WHEN 'komponenteneintraege' THEN nutzlast ->> 'komponenteId'
    WHEN 'zaehlerstaende' THEN nutzlast ->> 'zaehlerId'
    WHEN 'durchfuehrungen' THEN nutzlast ->> 'fristId'
    WHEN 'dateien' THEN nutzlast ->> 'dokumentId'
    WHEN 'tagespruefungen' THEN CASE WHEN nutzlast IS NOT NULL THEN 'alle' END
    ELSE nutzlast ->> 'fahrzeugId' END AS bezug,
  CASE tabelle
    WHEN 'tagespruefungen' THEN nutzlast ->> 'erstelltAm'
    ELSE ifnull(CAST(nutzlast ->> 'nr' AS REAL), 0) END AS nr
  FROM saetze;
CREATE INDEX IF NOT EXISTS saetzeJeBezug ON saetze (konto, tabelle,
  CASE tabelle
    WHEN 'verlaeufe' THEN (nutzlast ->> 'objektTyp') || '/' || (nutzlast ->> 'objektId')
    WHEN 'komponenteneintraege' THEN nutzlast ->> 'komponenteId'
    WHEN 'zaehlerstaende' THEN nutzlast ->> 'zaehlerId'
    WHEN 'durchfuehrungen' THEN nutzlast ->> 'fristId'
    WHEN 'dateien' THEN nutzlast ->> 'dokumentId'
    WHEN 'tagespruefungen' THEN CASE WHEN nutzlast IS NOT NULL THEN 'alle' END
    ELSE nutzlast ->> 'fahrzeugId' END,
  CASE tabelle
    WHEN 'tagespruefungen' THEN nutzlast ->> 'erstelltAm'
    ELSE ifnull(CAST(nutzlast ->> 'nr' AS REAL), 0) END,
  id);

-- One vehicle lent to one address. Vehicles lent with one invitation share `vorgang` and `code`.
CREATE TABLE IF NOT EXISTS freigaben (
  id TEXT PRIMARY KEY,
  vorgang TEXT NOT NULL,
  code TEXT NOT NULL,
  besitzer TEXT NOT NULL REFERENCES konten ON DELETE CASCADE,
  fahrzeugId TEXT NOT NULL,
  email TEXT NOT NULL,
  -- The account that took the invitation.
  gast TEXT REFERENCES konten ON DELETE SET NULL,
  gastName TEXT,
  planAb TEXT,
  ab TEXT NOT NULL,
  bis TEXT NOT NULL,
  rechte TEXT NOT NULL,
  ausnahmen TEXT NOT NULL,
  fixAnteil INTEGER NOT NULL,
  -- When one side ended it before its time. Older ones have only the day.
  widerrufenAm TEXT
) STRICT;
CREATE INDEX IF NOT EXISTS freigabenJeBesitzer ON freigaben (besitzer, fahrzeugId);
CREATE INDEX IF NOT EXISTS freigabenJeGast ON freigaben (gast);
CREATE INDEX IF NOT EXISTS freigabenJeCode ON freigaben (code);

CREATE TABLE IF NOT EXISTS kontrollen (
  id TEXT PRIMARY KEY,
  code TEXT NOT NULL UNIQUE,
  besitzer TEXT NOT NULL REFERENCES konten ON DELETE CASCADE,
  fahrzeugId TEXT NOT NULL,
  -- Of a borrower's code, which ends with his share.
  freigabe TEXT REFERENCES freigaben ON DELETE CASCADE,
  laeuftAb INTEGER NOT NULL,
  widerrufen INTEGER NOT NULL DEFAULT 0
) STRICT;
CREATE INDEX IF NOT EXISTS kontrollenJeBesitzer ON kontrollen (besitzer);
CREATE INDEX IF NOT EXISTS kontrollenJeFreigabe ON kontrollen (freigabe);
CREATE INDEX IF NOT EXISTS kontrollenNachEnde ON kontrollen (laeuftAb);

-- What borrowers brought into the owner's records, each with its answer: said again, it is not done again.
CREATE TABLE IF NOT EXISTS leiheintraege (
  freigabe TEXT NOT NULL REFERENCES freigaben ON DELETE CASCADE,
  schluessel TEXT NOT NULL,
  -- The record it became or belongs to.
  tabelle TEXT NOT NULL,
  id TEXT NOT NULL,
  antwort TEXT NOT NULL,
  um INTEGER NOT NULL,
  PRIMARY KEY (freigabe, schluessel)
) STRICT;
CREATE INDEX IF NOT EXISTS leiheintraegeJeSatz ON leiheintraege (freigabe, tabelle, id);

-- The private part is sealed with the user's keyword, or absent.
CREATE TABLE IF NOT EXISTS leihschluessel (
  konto TEXT PRIMARY KEY REFERENCES konten ON DELETE CASCADE,
  oeffentlich TEXT NOT NULL,
  fingerabdruck TEXT NOT NULL,
  privat TEXT
) STRICT;

-- The owner's papers on their way to the borrower, sealed for him: the latest copy of each share.
CREATE TABLE IF NOT EXISTS leihpapiere (
  freigabe TEXT PRIMARY KEY REFERENCES freigaben ON DELETE CASCADE,
  sendung TEXT NOT NULL,
  stand TEXT NOT NULL,
  fingerabdruck TEXT NOT NULL,
  huelle TEXT NOT NULL,
  inhalt TEXT NOT NULL,
  anzahl INTEGER NOT NULL,
  vollstaendig INTEGER NOT NULL,
  am INTEGER NOT NULL
) STRICT;

-- Proofs on their way back to the owner, sealed for him. `gezeigt` says that he knows this version.
CREATE TABLE IF NOT EXISTS leihnachweise (
  freigabe TEXT NOT NULL REFERENCES freigaben ON DELETE CASCADE,
  id TEXT NOT NULL,
  sendung TEXT NOT NULL,
  fingerabdruck TEXT NOT NULL,
  huelle TEXT NOT NULL,
  inhalt TEXT NOT NULL,
  datei INTEGER NOT NULL,
  gezeigt INTEGER NOT NULL DEFAULT 0,
  PRIMARY KEY (freigabe, id)
) STRICT;

-- The files of both. They arrive before what names them, and two devices may send at once: `sendung`
-- keeps their uploads apart. `zu` is the proof, or empty for the owner's papers.
CREATE TABLE IF NOT EXISTS leihdateien (
  freigabe TEXT NOT NULL REFERENCES freigaben ON DELETE CASCADE,
  zu TEXT NOT NULL,
  sendung TEXT NOT NULL,
  nr INTEGER NOT NULL,
  inhalt BLOB NOT NULL,
  PRIMARY KEY (freigabe, zu, sendung, nr)
) STRICT;
