interface ImportMetaEnv {
  readonly VITE_VERSIONSDATEI?: string;
  readonly VITE_LINK_ANFANG?: string;
  readonly VITE_ORTSSUCHE?: string;
  readonly VITE_KARTENSUCHE?: string;
}
