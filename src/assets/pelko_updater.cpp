/*
 * Finds the functions of the native library and converts what they return. Find() opens the
 * library on first use and gives the address of a function to FFI::Call, through which the other
 * methods go. Returned strings are copied and then handed back to the library to be freed. A
 * failed status becomes a log entry and the value false.
 */
#include "assets/pelko_updater.h"

#include <dlfcn.h>

#include <boost/describe/enum_to_string.hpp>
#include <stdexcept>

#include "engine/tasks/log.h"

using engine::Log;
using FFI = PelkoUpdaterFFI;

namespace {

using ExecStatus = FFI::ExecStatus;

bool Succeeded(ExecStatus status, std::string_view what) {
    if (status == ExecStatus::Success) return true;
    // A status outside the described enum has no name and is logged as its number: 5 appears as
    // NotSetAssetDir, 40 as 40.
    const char* name = boost::describe::enum_to_string(status, nullptr);
    Log::Error("UpdaterHandle", "{} failed, status: {}", what,
               name ? name : std::to_string(static_cast<int>(status)));
    return false;
}

}  // namespace

void* PelkoUpdaterFFI::Find(const char* entryPoint) {
    static void* library = nullptr;
    // After a failed dlopen the pointer stays null, so the next call tries again. RTLD_NOW reports
    // unresolved symbols here and not in the middle of a later call.
    if (!library) library = dlopen(fmt::format("lib{}.so", dllName).c_str(), RTLD_NOW);
    void* found = library ? dlsym(library, entryPoint) : nullptr;
    if (!found) throw std::runtime_error(dlerror());
    return found;
}

PelkoUpdaterCS::Text PelkoUpdaterCS::Ptr2String(const char* ptr) {
    // The copy must be made before the next line frees the memory.
    Text text = ptr ? Text(ptr) : std::nullopt;
    FFI::Call<"pupd_str_dispose">(ptr);
    return text;
}

std::vector<std::string> PelkoUpdaterCS::IntPtr2StringList(void* ptr, bool isDispose) {
    CheckAndThrow(ptr);
    std::vector<std::string> texts(FFI::Call<"pupd_strs_len", std::uint32_t>(ptr));
    // Ptr2String() frees each entry. A null entry becomes an empty string, so the indexes still
    // match those of the library.
    for (std::uint32_t i = 0; i < texts.size(); ++i)
        texts[i] = Ptr2String(FFI::Call<"pupd_strs_get", const char*>(ptr, i)).value_or("");
    // Without isDispose the list itself stays allocated and remains the caller's to free.
    if (isDispose) FFI::Call<"pupd_strs_dispose">(ptr);
    return texts;
}

UpdaterHandle PelkoUpdaterCS::UpdaterNew(const char* platform) {
    void* updater = FFI::Call<"pupd_updater_new", void*>(platform);
    CheckAndThrow(updater);
    return UpdaterHandle(updater);
}

std::string PelkoUpdaterCS::GetUpdaterVersion() {
    const char* version = FFI::Call<"pupd_version", const char*>();
    CheckAndThrow(version);
    return *Ptr2String(version);
}

void UpdaterHandle::Dispose() {
    // A second Dispose() on the same object finds null and does nothing.
    if (IsValid()) FFI::Call<"pupd_updater_dispose">(ptr_);
    ptr_ = nullptr;
}

bool UpdaterHandle::Initialize(const char* packName, const char* assetDir,
                               const char* cacheDir) const {
    Log::Info("UpdaterHandle", "Initialize assetDir: {} cacheDir: {}", assetDir ? assetDir : "",
              cacheDir ? cacheDir : "");
    Call<"pupd_updater_set_asset_dir">(assetDir);
    Call<"pupd_updater_set_cache_dir">(cacheDir);
    Call<"pupd_updater_set_pack_name">(packName);
    return Succeeded(Call<"pupd_updater_init", ExecStatus>(), "Init");
}

bool UpdaterHandle::SetInnerAssets(const char* infos) const {
    return Succeeded(Call<"pupd_updater_set_inner_assets", ExecStatus>(infos), "Set inner assets");
}

void UpdaterHandle::SetMaxWriteRate(Count bytesPerSecond) const {
    // The type is unsigned, so just 0 is refused, and the rate set before stays in force.
    if (bytesPerSecond > 0)
        Call<"pupd_updater_set_max_write_rate">(bytesPerSecond);
    else
        Log::Warning("UpdaterHandle", "0 为无意义值, 默认 4 * 1024 * 1024 byte/s");
}
