/*
 * Builds the list of outside services in which a term can be looked up, each with its address and
 * the line to show. The course settings decide which services appear and which languages go into
 * the addresses; Wiktionary and the translator are offered in each case.
 */
import { settings } from '../../platform/settings';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { DynSTR } from '../../utils/placeholders/DynSTR';
import { bilingualDictionaryName, lookUpLinks } from '../commons/lookUpLinks';

/** A search in an outside service. `provider` names it in the usage figures. */
export type LookUp = { provider: string; name: string; line: string; picture: string; address: string };

const wordReference = { provider: 'wordreference', name: 'WordReference', picture: 'wordref.png' };
const wiktionary = { provider: 'wiktionary', name: 'Wiktionary', picture: 'globe-showing-europe-africa.svg' };
const translator = { provider: 'googletranslate', name: 'Google Translate', picture: 'translate.png' };

/**
 * A function, unlike the constants above, because the name is asked anew with each list.
 */
function bilingualDictionary() {
  const name = bilingualDictionaryName();
  return { provider: name, name, picture: 'dictLogo.png' };
}

/** The services that the active course offers for a term. */
export function lookUps(term: string): LookUp[] {
  const isMonoLingual = Localization.isMonoLingual();
  const learned = DynSTR.get_originalLngCode();
  // In a monolingual course both codes are the same, so Wiktionary is addressed in the learned
  // language.
  const own = isMonoLingual ? learned : DynSTR.get_translationLngCode();
  const line = `${STR.Search} ${term}`;
  // Both are needed: a host in the settings and a course that the dictionary covers.
  const hasDictionary = !!settings.dictionaryHost && Localization.isBilingualDictionaryAvailable();
  const hasWordReference = !isMonoLingual && Localization.isWordReferenceAvailable(own);
  // A service that does not apply leaves `false` in its place, which the filter at the end
  // removes. The order here is the order of the offers.
  return [
    hasWordReference && { ...wordReference, line, address: lookUpLinks.wordReference(term, own, learned) },
    hasDictionary && { ...bilingualDictionary(), line, address: lookUpLinks.bilingualDictionary(term, learned, own) },
    { ...wiktionary, line, address: lookUpLinks.wiktionary(term, own) },
    isMonoLingual && { ...wordReference, line: STR.dictionaryReferenceDesc, address: lookUpLinks.definition(term) },
    // Such a course does not know the learner's own language.
    { ...translator, line: `${STR.Translate} ${term}`, address: lookUpLinks.translator(term, isMonoLingual ? 'auto' : own, learned) },
  ].filter((lookUp) => lookUp !== false);
}
