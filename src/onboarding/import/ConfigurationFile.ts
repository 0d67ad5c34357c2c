import * as v from 'valibot';

const text = v.nullish(v.string());
const nothing = v.pipe(
  v.literal(''),
  v.transform(() => null),
);
/** Files made from a spreadsheet hold an empty text where a cell was left empty. */
const filled = <S extends v.GenericSchema>(schema: S) => v.nullish(v.union([nothing, schema]));
/** Spreadsheets turn names such as 1664 into numbers, and numbers with a comma into texts. */
const word = v.pipe(v.union([v.string(), v.number()]), v.transform(String));
const words = v.nullish(word);
const number = v.union([
  v.pipe(v.number(), v.finite()),
  v.pipe(
    v.string(),
    v.trim(),
    v.regex(/^-?\d+([.,]\d+)?$/),
    v.transform((written) => Number(written.replace(',', '.'))),
  ),
]);
const amount = filled(number);
const TRUTHS = new Map([
  ...['1', 'true', 'vrai', 'wahr', 'vero', 'oui', 'yes', 'ja', 'sì', 'si'].map(
    (written) => [written, true] as const,
  ),
  ...['0', 'false', 'faux', 'falsch', 'falso', 'non', 'no', 'nein'].map(
    (written) => [written, false] as const,
  ),
]);
const truth = v.union([
  v.boolean(),
  v.pipe(
    word,
    v.transform((written) => TRUTHS.get(written.trim().toLowerCase())),
    v.boolean(),
  ),
]);
const date = filled(
  v.pipe(
    v.string(),
    v.check((value) => !Number.isNaN(Date.parse(value)), 'a date'),
  ),
);

/** Two letters, or the names that people write in place of them. */
const pays = v.pipe(
  v.string(),
  v.trim(),
  v.toUpperCase(),
  v.transform((written) => ({ FRANCE: 'FR', SUISSE: 'CH' })[written] ?? written),
  v.regex(/^([A-Z]{2})?$/),
);

const entete = v.object({
  nomEntreprise: text,
  adresse: text,
  telephone: text,
  email: text,
  siteWeb: text,
  pays: v.nullish(pays),
  messageAccueil: text,
});

/** In percent. */
const tva = v.object({
  taux1: amount,
  taux2: amount,
  taux3: amount,
  libelleTaux1: text,
  libelleTaux2: text,
  libelleTaux3: text,
});

const famille = v.object({
  nom: v.string(),
  profilTaxe: text,
  sousFamilles: v.nullish(v.array(v.object({ nom: v.string() }))),
});

const utilisateur = v.object({ nom: v.string(), prenom: text, pin: text, role: text });

const article = v.pipe(
  v.object({
    /** Means something only within the file. */
    id: v.nullish(v.union([v.string(), v.number()])),
    libelle: word,
    code: words,
    prix: number,
    prixSurPlace: amount,
    prixEmporte: amount,
    prixType: text,
    typeArticle: text,
    /** The name of a family. */
    famille: words,
    /** Which of the three rates: "taux1", "taux2" or "taux3". */
    tva: text,
    actif: filled(truth),
    stock: filled(v.pipe(number, v.safeInteger())),
    image: text,
    /** A list, or the one code that an article has. */
    codesBarre: v.nullish(
      v.union([
        v.array(v.unknown()),
        v.pipe(
          word,
          v.transform((code) => [code]),
        ),
      ]),
    ),
    dateCreation: date,
    /** Where its button goes: a screen, then folders, between them "##". */
    ecran: words,
  }),
  v.check(({ id, code }) => Boolean(code) || (id ?? '') !== '', 'an id or a code'),
);

/** What a register is programmed with in one step. */
export const ConfigurationFile = v.object({
  nom: text,
  dateCreation: text,
  derniereModification: text,
  enteteTicket: v.nullish(entete),
  tva: v.nullish(tva),
  familles: v.nullish(v.array(famille)),
  utilisateurs: v.nullish(v.array(utilisateur)),
  articles: v.nullish(v.array(article)),
  ecrans: v.nullish(v.array(v.unknown())),
});

export type ConfigurationFile = v.InferOutput<typeof ConfigurationFile>;
