import type { SqlValue } from '../../platform/DatabaseFile';
import { Test } from './conditions';
import { foldCase } from './foldCase';
import { insideOf } from './liveRecord';
import { StoredList } from './StoredList';
import type { Column, StoredType } from './StoredType';
import { numberOf } from './storedValue';
import { toSql } from './toSql';

export type Compiled = {
  readonly sql: string;
  readonly values: readonly SqlValue[];
  /** The other types whose records decide, too. */
  readonly through: readonly StoredType[];
};

const COMPARISONS = { isNot: 'IS NOT', above: '>', atLeast: '>=', below: '<', atMost: '<=' } as const;

const EVERYTHING: Compiled = { sql: 'TRUE', values: [], through: [] };
const NOTHING: Compiled = { sql: 'FALSE', values: [], through: [] };

export function allOf(parts: readonly Compiled[]): Compiled {
  return parts.length === 0 ? EVERYTHING : join(parts, ' AND ');
}

export function anyOf(parts: readonly Compiled[]): Compiled {
  return parts.length === 0 ? NOTHING : join(parts, ' OR ');
}

function join(parts: readonly Compiled[], word: string): Compiled {
  return {
    sql: `(${parts.map(({ sql }) => sql).join(word)})`,
    values: parts.flatMap(({ values }) => values),
    through: parts.flatMap(({ through }) => through),
  };
}

/**
 * Turns conditions into SQL. Names come from the schema, and every value is bound: as `+?`, since SQLite prepares
 * a sorted query anew for each plain `?`.
 */
export function compileConditions(type: StoredType, conditions: object): Compiled {
  return allOf(
    Object.entries(conditions).map(([name, wanted]) => {
      const field = `${type.name}.${name}`;
      // Leaving it out would find, or delete, more than was meant.
      if (wanted === undefined) throw new TypeError(`The condition on ${field} is undefined`);
      const member = type.member(name);
      if (!member) throw new TypeError(`${field} doesn't exist`);
      return member instanceof StoredList
        ? listCondition(field, member, wanted)
        : columnCondition(field, type, member, wanted);
    }),
  );
}

/** SQLite knows only the plain letters, but looks much faster: it finds whatever could hold the piece. */
function containsPiece(name: string, piece: string): Compiled {
  const rough = piece.replace(/[\\%_]/g, '\\$&').replace(/[^ -~]+/g, '%');
  return {
    sql: `("${name}" LIKE +? ESCAPE '\\' AND holds_piece("${name}", +?))`,
    values: [`%${rough}%`, piece],
    through: [],
  };
}

function listCondition(field: string, list: StoredList, wanted: unknown): Compiled {
  if (!(wanted instanceof Test) || wanted.operator !== 'holds') throw new TypeError(`${field} is a list`);
  const element = list.target
    ? numberOf(field, list.target, wanted.operand)
    : toSql(field, 'text', wanted.operand);
  return {
    sql: `"_n" IN (SELECT "owner" FROM "${list.table}" WHERE "element" = +?)`,
    values: [element],
    through: [],
  };
}

function columnCondition(
  field: string,
  type: StoredType,
  column: Column,
  wanted: unknown,
  isWithin = false,
): Compiled {
  const { name, property } = column;
  const target = property.kind === 'link' ? type.home.type(property.target) : undefined;
  const plain = (sql: string, ...values: SqlValue[]): Compiled => ({ sql, values, through: [] });
  const bound = (value: unknown): SqlValue => {
    if (value === null) return null;
    return property.kind === 'link' ? numberOf(field, target!, value) : toSql(field, property.kind, value);
  };

  if (!(wanted instanceof Test)) {
    if (wanted === null) return plain(`"${name}" IS NULL`);
    if (!target || insideOf(wanted)) return plain(`"${name}" = +?`, bound(wanted));
    const linked = compileConditions(target, wanted as object);
    return {
      sql: `"${name}" IN (SELECT "_n" FROM "${target.name}" WHERE ${linked.sql})`,
      values: linked.values,
      through: [target, ...linked.through],
    };
  }

  const { operator, operand } = wanted;
  switch (operator) {
    case 'both':
      return allOf(
        (operand as Test<unknown>[]).map((test) => columnCondition(field, type, column, test, true)),
      );
    case 'oneOf': {
      const values = (operand as unknown[]).map(bound);
      const among = plain(`"${name}" IN (SELECT "value" FROM json_each(+?))`, JSON.stringify(values));
      return values.includes(null) ? anyOf([among, plain(`"${name}" IS NULL`)]) : among;
    }
    case 'contains':
      if (property.kind !== 'text') throw new TypeError(`${field} isn't a text`);
      return containsPiece(name, foldCase(String(operand)));
    case 'holds':
      throw new TypeError(`${field} isn't a list`);
    case 'isNot':
      // `IS NOT ?` can't be looked up in an index. Who asks for any text looks for the few records that have one.
      if (operand === null)
        return plain(
          property.kind === 'text' ? `likelihood("${name}" IS NOT NULL, 0.001)` : `"${name}" IS NOT NULL`,
        );
      return plain(`"${name}" IS NOT +?`, bound(operand));
    default: {
      if (operand === null) throw new TypeError(`${field} can't be compared with a missing value`);
      const compared = `"${name}" ${COMPARISONS[operator]} +?`;
      // What is newer or older than a date is a small part. SQLite takes it for a quarter, and would go through all.
      const isFew = property.kind === 'date' && !isWithin;
      return plain(isFew ? `unlikely(${compared})` : compared, bound(operand));
    }
  }
}
