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

-- One code for each address: a newer one takes the place of the older, with the password typed for it.
CREATE TABLE IF NOT EXISTS codes (
  email TEXT PRIMARY KEY,
  fingerabdruck TEXT NOT NULL,
  passwort TEXT,
  laeuftAb INTEGER NOT NULL,
  versuche INTEGER NOT NULL DEFAULT 0
) STRICT;

CREATE TABLE IF NOT EXISTS bremsen (was TEXT NOT NULL, um INTEGER NOT NULL) STRICT;
CREATE INDEX IF NOT EXISTS bremsenJeWas ON bremsen (was, um);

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
