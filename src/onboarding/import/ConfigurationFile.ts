import * as v from 'valibot';

const text = v.nullish(v.string());
const nothing = v.pipe(
  v.literal(''),
  v.transform(() => null),
);
/** Files made from a spreadsheet hold an empty text where a cell was left empty. */
const filled = <S extends v.GenericSchema>(schema: S) => v.nullish(v.union([nothing, schema]));
const amount = filled(v.pipe(v.number(), v.finite()));
const date = filled(
  v.pipe(
    v.string(),
    v.check((value) => !Number.isNaN(Date.parse(value)), 'a date'),
  ),
);

const entete = v.object({
  nomEntreprise: text,
  adresse: text,
  telephone: text,
  email: text,
  siteWeb: text,
  pays: text,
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
    libelle: v.string(),
    code: text,
    prix: v.pipe(v.number(), v.finite()),
    prixSurPlace: amount,
    prixEmporte: amount,
    prixType: text,
    typeArticle: text,
    /** The name of a family. */
    famille: text,
    /** Which of the three rates: "taux1", "taux2" or "taux3". */
    tva: text,
    actif: v.nullish(v.boolean()),
    stock: filled(v.pipe(v.number(), v.safeInteger())),
    image: text,
    codesBarre: v.nullish(v.array(v.unknown())),
    dateCreation: date,
    /** Where its button goes: a screen, then folders, between them "##". */
    ecran: text,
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
