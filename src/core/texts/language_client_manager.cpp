/*
 * Looks up a key in the Language table and returns En for LanType::en, Cn for any other value; an
 * empty key skips the lookup.
 */
#include "core/texts/language_client_manager.h"

#include "config/tables/language.h"
#include "engine/engine.h"

LanguageClientManager& LanguageClientManager::GetInstance() {
    return engine::Engine::Part<LanguageClientManager>();
}

std::string LanguageClientManager::GetText(const std::string& key) const {
    const Configs::Language* row = key.empty() ? nullptr : LanguageManager::GetByKey(key);
    if (!row) return key;
    return curLan == LanType::en ? row->En : row->Cn;
}
