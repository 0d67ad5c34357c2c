/*
 * Turns pairing codes into devices with tokens, and finds the device again by its token. `codeFor`
 * registers a place under a code; `pair` looks it up, and `recover` does the same by a machine's
 * fingerprint. Both end in `#welcome`, which makes a fresh token each time. A code isn't used up
 * by pairing.
 */
import { randomUUID } from 'node:crypto';
import type { Answer, Device } from './Exchange';
import type { House } from './House';

/**
 * Lacks I, O, 0 and 1, which are easily mistaken for one another.
 */
const SIGNS = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';

/** What whoever types the code becomes. */
type Place = {
  readonly house: House;
  readonly isDisplay?: boolean;
  /** The register's code, which then can't be changed there. */
  readonly codeCaisse?: string;
};

/** Which devices belong to which house. */
export class Pairings {
  /**
   * `known` is the whole state, so that it can be written to a file and handed back here; without
   * it, everything starts empty.
   */
  constructor(
    readonly known = {
      codes: new Map<string, Place>(),
      devices: new Map<string, Device>(),
      /** What a machine was paired as, by its fingerprint, and the token that it got. */
      machines: new Map<string, { readonly place: Place; readonly token: string }>(),
    },
  ) {}

  /** A code in the form "QL-XXXX-XXXX", for any number of devices. */
  codeFor({ house, isDisplay, codeCaisse }: Place): string {
    const signs = Array.from({ length: 8 }, () => SIGNS[Math.floor(Math.random() * SIGNS.length)]).join('');
    const code = `QL-${signs.slice(0, 4)}-${signs.slice(4)}`;
    this.known.codes.set(code, { house, isDisplay, codeCaisse });
    return code;
  }

  /**
   * The claims travel inside the token as base64url JSON, where a device can read them. `deviceOf`
   * doesn't parse them, but looks up the token as a whole.
   */
  tokenFor({ house, isDisplay }: Place): string {
    const claims = {
      device_id: randomUUID(),
      organization_id: house.organizationId,
      business_location_id: house.id,
      ...(isDisplay && { device_type: 'afficheur' }),
    };
    const token = `e30.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.${randomUUID()}`;
    this.known.devices.set(token, { token, house, claims });
    // A copy of the current counts: a new device owes nothing for earlier wipes, and later ones
    // don't change its record.
    house.wiped.set(claims.device_id, { ...house.wipes });
    return token;
  }

  deviceOf(token: string): Device | undefined {
    return this.known.devices.get(token);
  }

  remove({ token }: Device): void {
    this.known.devices.delete(token);
    // The machine goes as well, or `recover` would welcome a removed device again.
    for (const [machine, known] of this.known.machines)
      if (known.token === token) this.known.machines.delete(machine);
  }

  pair(body: Readonly<Record<string, unknown>>): Answer {
    const place = this.known.codes.get(String(body.cle_api));
    if (!place) return { status: 404, body: { error: 'Code inconnu' } };
    return this.#welcome(place, body);
  }

  recover(body: Readonly<Record<string, unknown>>): Answer {
    const known = this.known.machines.get(String(body.hardware_fingerprint_sha256));
    return known ? this.#welcome(known.place, body) : { status: 404, body: { error: 'Appareil inconnu' } };
  }

  #welcome(
    place: Place,
    { hardware_fingerprint_sha256: machine }: Readonly<Record<string, unknown>>,
  ): Answer {
    const { house, isDisplay, codeCaisse } = place;
    const token = this.tokenFor(place);
    // A machine that sends no fingerprint can pair, but not recover.
    if (machine) this.known.machines.set(String(machine), { place, token });
    return {
      body: {
        token,
        business_location_nom: house.name,
        ...(isDisplay && { device_type: 'afficheur' }),
        bo_sync_tier: house.tier,
        ...(codeCaisse && { code_caisse: codeCaisse, code_caisse_locked: true }),
      },
    };
  }
}
