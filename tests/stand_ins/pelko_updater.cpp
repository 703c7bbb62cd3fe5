/*
 * Implements the C functions of the updater library on top of one shared PelkoStandIn, so a test
 * can set results beforehand and read the recorded calls afterwards. Setters and commands add a
 * line to `calls`, while most queries return fixed numbers. Strings and lists are allocated anew
 * for each call and stay in `handedOver` until the matching dispose function removes them, so
 * anything left there was not released.
 */
#include "pelko_updater.h"

#include <cstring>

namespace {

using List = std::vector<std::optional<std::string>>;

PelkoStandIn& stand = PelkoStandIn::Get();

// Returns a new copy for each call, which the caller must give back through pupd_str_dispose(). An
// unset text becomes null and is not tracked.
const char* HandOver(const std::optional<std::string>& text) {
    if (!text) return nullptr;
    const char* copy = strdup(text->c_str());
    stand.handedOver.insert(copy);
    return copy;
}

void* HandOver(const std::optional<List>& list) {
    if (!list) return nullptr;
    // The set stores const pointers, while the C interface passes lists as plain void*, hence the
    // cast.
    return const_cast<void*>(*stand.handedOver.insert(new List(*list)).first);
}

void Note(std::string call, const char* text) {
    stand.calls.push_back(call + " " + (text ? text : "(null)"));
}
void Note(std::string call, std::uint32_t number) {
    stand.calls.push_back(call + " " + std::to_string(number));
}

}  // namespace

// Created at the first call, so `stand` above can be bound during static initialization.
PelkoStandIn& PelkoStandIn::Get() {
    static PelkoStandIn standIn;
    return standIn;
}

// clang-format off
extern "C" {

// The handle is the address of the counter: not null, and the same for all updaters, since no
// function reads it. A refused creation is still recorded but does not raise the count.
void* pupd_updater_new(const char* platform) { Note("new", platform); return stand.refusesNew ? nullptr : &++stand.updaters; }
void pupd_updater_dispose(void*) { --stand.updaters; }

void pupd_updater_set_asset_dir(void*, const char* dir) { Note("asset_dir", dir); }
void pupd_updater_set_cache_dir(void*, const char* dir) { Note("cache_dir", dir); }
void pupd_updater_set_pack_name(void*, const char* name) { Note("pack_name", name); }
void pupd_updater_set_asset_host(void*, const char* host) { Note("asset_host", host); }
void pupd_updater_set_expect_version(void*, const char* version) { Note("expect_version", version); }
void pupd_updater_set_thread_num(void*, std::uint32_t num) { Note("thread_num", num); }
void pupd_updater_set_task_num(void*, std::uint32_t num) { Note("task_num", num); }
void pupd_updater_set_max_write_rate(void*, std::uint32_t rate) { Note("max_write_rate", rate); }
void pupd_updater_set_write_rate_enabled(void*, std::int32_t enabled) { Note("write_rate_enabled", enabled); }
void pupd_updater_tick(void*) { stand.calls.push_back("tick"); }
void pupd_updater_complete(void*) { stand.calls.push_back("complete"); }
void pupd_updater_stop_download(void*) { stand.calls.push_back("stop_download"); }

// This function and the next two return the status that the test has set, so a test can make them
// report another result.
std::uint8_t pupd_updater_init(void*) { stand.calls.push_back("init"); return stand.status; }
std::uint8_t pupd_updater_set_inner_assets(void*, const char* infos) { Note("inner_assets", infos); return stand.status; }
std::uint8_t pupd_updater_update_local_version(void*, const char* version) { Note("local_version", version); return stand.status; }
// These six functions return different numbers and record nothing, so a wrapper that calls the
// wrong one is noticed by its result.
std::uint8_t pupd_updater_cur_status(void*) { return 13; }
std::uint8_t pupd_updater_compare_version(void*) { return 1; }
std::uint8_t pupd_updater_start_verify(void*) { return 2; }
std::uint8_t pupd_updater_start_download(void*) { return 3; }
std::uint8_t pupd_updater_restart_failed_download(void*) { return 4; }
std::uint8_t pupd_updater_start_migrate_files(void*) { return 5; }
// Compares as text, not by number: "1.10" comes before "1.9" and gives 1. Equal versions give 3.
std::uint8_t pupd_compare_version(const char* a, const char* b) { return std::strcmp(a, b) < 0 ? 1 : 3; }

std::uint32_t pupd_updater_total_validation_count(void*) { return 1; }
std::uint32_t pupd_updater_passed_validation_count(void*) { return 2; }
std::uint32_t pupd_updater_failed_validation_count(void*) { return 3; }
std::uint32_t pupd_updater_total_download_count(void*) { return 4; }
std::uint32_t pupd_updater_succ_download_count(void*) { return 5; }
std::uint32_t pupd_updater_total_migration_count(void*) { return 6; }
std::uint32_t pupd_updater_succ_migration_count(void*) { return 7; }
// The sizes do not fit into 32 bits. Cut to 32 bits, each would become 0.
std::uint64_t pupd_updater_calc_download_size(void*) { return 1ull << 40; }
std::uint64_t pupd_updater_total_download_size(void*) { return 1ull << 41; }
std::uint64_t pupd_updater_recv_download_size(void*) { return 1ull << 42; }

const char* pupd_version() { return HandOver(stand.text); }
const char* pupd_updater_get_local_version(void*) { return HandOver(stand.text); }
void* pupd_updater_failed_validation_files(void*) { return HandOver(stand.list); }
void* pupd_updater_get_asset_paths(void*) { return HandOver(stand.list); }

std::uint32_t pupd_strs_len(void* list) { return static_cast<List*>(list)->size(); }
// Each entry is a separate copy that must be released in addition to the list. An unset entry
// gives null, and an index past the end throws.
const char* pupd_strs_get(void* list, std::uint32_t index) { return HandOver(static_cast<List*>(list)->at(index)); }
// Does not change `givenBack`, which counts only strings.
void pupd_strs_dispose(void* list) { stand.handedOver.erase(list); delete static_cast<List*>(list); }
// Uses free() because the copies come from strdup(). Null is counted too, but has nothing to
// remove or free.
void pupd_str_dispose(char* text) { ++stand.givenBack; stand.handedOver.erase(text); std::free(text); }

}
