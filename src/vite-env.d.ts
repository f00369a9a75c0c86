interface ImportMetaEnv {
  readonly VITE_VERSIONSDATEI?: string;
  readonly VITE_LINK_ANFANG?: string;
  readonly VITE_ORTSSUCHE?: string;
  readonly VITE_KARTENSUCHE?: string;
  readonly VITE_KACHELSERVER?: string;
  readonly VITE_KACHEL_NACHWEIS?: string;
  readonly VITE_SEEZEICHENSERVER?: string;
  readonly VITE_SEEZEICHEN_NACHWEIS?: string;
  readonly VITE_WETTERDIENST?: string;
  readonly VITE_MEERDIENST?: string;
  readonly VITE_KONTODIENST?: string;
}

/** Put in by the build: the files of the reading engine by address, each with its checksum. */
declare const TEXTERKENNUNG: readonly (readonly [adresse: string, pruefsumme: string])[];
