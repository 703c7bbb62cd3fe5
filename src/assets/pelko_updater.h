// Calls the shared library pelko_updater, which downloads, verifies and installs asset packs. The
// first call loads the library. Calls throw if the library or the function is missing.
#pragma once

#include <algorithm>
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <exception>
#include <optional>
#include <string>
#include <vector>

// Thrown when the library returns null where a pointer is required, and also when a handle is used
// after its Dispose().
class NativePointerNullException : public std::exception {
  public:
    const char* what() const noexcept override { return "pelko_updater gave no pointer"; }
};

// Calls functions of the library by name. The name is a template argument, so each combination of
// name and types gets its own Call() with its own stored address.
class PelkoUpdaterFFI {
  public:
    static constexpr const char* dllName = "pelko_updater";

    // The values cross the library boundary as one byte and must keep their numbers. They count up
    // from 1, so NotSetAssetHost is 2 and Unknown is 22. An entry inserted in the middle would
    // shift those after it.
    enum class ExecStatus : std::uint8_t {
        Success = 1,
        NotSetAssetHost,
        NotSetAssetHostEnv,
        NotSetCacheDir,
        NotSetAssetDir,
        NotSetPackName,
        NotSetExpectVersion,
        NotInitOrConflictDoing,
        NotDownloaded,
        RequestUrlError,
        ResetDownloaderError,
        InvalidAssetUrl,
        InvalidCacheDir,
        ClearCacheDirError,
        InvalidAssetDir,
        NotFoundFile,
        ReadFileError,
        ParseManifestError,
        CompareVersionError,
        IOError,
        ParseAssetListError,
        Unknown,
    };
    // Repeats the enumerators so that Succeeded() can log their names. One that is left out here
    // is logged as a number.
    BOOST_DESCRIBE_NESTED_ENUM(ExecStatus, Success, NotSetAssetHost, NotSetAssetHostEnv,
                               NotSetCacheDir, NotSetAssetDir, NotSetPackName, NotSetExpectVersion,
                               NotInitOrConflictDoing, NotDownloaded, RequestUrlError,
                               ResetDownloaderError, InvalidAssetUrl, InvalidCacheDir,
                               ClearCacheDirError, InvalidAssetDir, NotFoundFile, ReadFileError,
                               ParseManifestError, CompareVersionError, IOError,
                               ParseAssetListError, Unknown)
    enum class CompareStatus : std::uint8_t { Less = 1, Equal, Greater, FormatError };
    // Counts from 0, unlike ExecStatus: Idle is 0 and Done is 13.
    enum class UpdaterStatus : std::uint8_t {
        Idle,
        Initialized,
        Verifying,
        VerifyFailed,
        Verified,
        Downloading,
        DownloadStopping,
        DownloadStopped,
        DownloadFailed,
        Downloaded,
        Migrating,
        Migrated,
        MigrateFailed,
        Done,
    };

    // Lets a string literal serve as a template argument. Size includes the final zero, so
    // "pupd_version" gives 13 and text is a complete C string for dlsym().
    template <std::size_t Size>
    struct Name {
        constexpr Name(const char (&name)[Size]) { std::copy_n(name, Size, text); }
        char text[Size];
    };
    // The argument types form the type of the function pointer, so they must match the C function
    // exactly. Nothing converts an argument to the type that the library expects or reports a
    // mismatch.
    template <Name name, class Result = void, class... Args>
    static Result Call(Args... args) {
        // Looked up once for each instantiation. If Find() throws, the variable stays
        // uninitialized and the next call searches again.
        static const auto function = reinterpret_cast<Result (*)(Args...)>(Find(name.text));
        return function(args...);
    }

  private:
    static void* Find(const char* entryPoint);
};

// Declared early because UpdaterNew() returns this type, while the class itself needs Text from
// PelkoUpdaterCS.
class UpdaterHandle;

class PelkoUpdaterCS {
  public:
    using Text = std::optional<std::string>;  // null: the library returned no string

    static bool IsValid(const void* ptr) { return ptr != nullptr; }
    static void CheckAndThrow(const void* ptr) {
        if (!IsValid(ptr)) throw NativePointerNullException();
    }
    // Copy a string or a list of strings that the library has returned, and free the original.
    static Text Ptr2String(const char* ptr);
    static std::vector<std::string> IntPtr2StringList(void* ptr, bool isDispose);

    // Throws if the library creates no updater. The caller must call Dispose() on the result,
    // since no destructor does so.
    static UpdaterHandle UpdaterNew(const char* platform);
    static std::string GetUpdaterVersion();
    static PelkoUpdaterFFI::CompareStatus CompareVersion(const char* version1,
                                                         const char* version2) {
        // Needs no updater. The result can also be FormatError, so a caller must not treat
        // everything other than Less and Equal as Greater.
        return PelkoUpdaterFFI::Call<"pupd_compare_version", PelkoUpdaterFFI::CompareStatus>(
            version1, version2);
    }
};

// An updater of the library. Copies of this object refer to the same updater: after Dispose() is
// called for one of them, the others must not be used.
class UpdaterHandle {
  public:
    using FFI = PelkoUpdaterFFI;
    using Count = std::uint32_t;
    using Size = std::uint64_t;
    using Text = PelkoUpdaterCS::Text;
    using Texts = std::vector<std::string>;

    // Accepts null as well. Such a handle is not valid, and its calls into the library throw.
    explicit UpdaterHandle(void* ptr) : ptr_(ptr) {}
    void Dispose();
    bool IsValid() const { return PelkoUpdaterCS::IsValid(ptr_); }

    // If the library reports an error, log it and return false.
    bool Initialize(const char* packName, const char* assetDir, const char* cacheDir) const;
    bool SetInnerAssets(const char* infos) const;

    // clang-format off
    void Tick() const { Call<"pupd_updater_tick">(); }
    void Complete() const { Call<"pupd_updater_complete">(); }
    FFI::UpdaterStatus GetCurStatus() const { return Call<"pupd_updater_cur_status", FFI::UpdaterStatus>(); }

    void SetThreadNum(Count num) const { Call<"pupd_updater_set_thread_num">(num); }
    void SetTaskNum(Count num) const { Call<"pupd_updater_set_task_num">(num); }
    void SetAssetHostInfo(const char* host) const { Call<"pupd_updater_set_asset_host">(host); }
    void SetExpectAssetVersion(const char* version) const { Call<"pupd_updater_set_expect_version">(version); }
    void SetMaxWriteRate(Count bytesPerSecond) const;
    // The flag is sent as a 32-bit integer, 1 or 0. Without the conversion, Call() would deduce
    // bool and use a different function type.
    void SetWriteRateEnabled(bool enabled) const { Call<"pupd_updater_set_write_rate_enabled">(std::int32_t(enabled)); }

    // Has no value if the library returns null, which differs from an empty version string.
    Text GetLocalVersion() const { return PelkoUpdaterCS::Ptr2String(Call<"pupd_updater_get_local_version", const char*>()); }
    FFI::CompareStatus CompareVersion() const { return Call<"pupd_updater_compare_version", FFI::CompareStatus>(); }
    // Returns the status without logging it, unlike Initialize(). The same holds for the Start
    // functions and RestartFailedDownload(), so callers have to compare the result with Success
    // themselves.
    FFI::ExecStatus SetLocalPackVersion(const char* version) const { return Call<"pupd_updater_update_local_version", FFI::ExecStatus>(version); }
    // Copies the whole list on each call, with at least two library calls per entry. Keep the
    // result instead of calling this inside a loop.
    Texts GetAssetPaths() const { return List<"pupd_updater_get_asset_paths">(); }

    FFI::ExecStatus StartVerify() const { return Call<"pupd_updater_start_verify", FFI::ExecStatus>(); }
    // This count and the next two come from separate library calls, so together they are not one
    // snapshot.
    Count GetTotalValidationCount() const { return Call<"pupd_updater_total_validation_count", Count>(); }
    Count GetPassedValidationCount() const { return Call<"pupd_updater_passed_validation_count", Count>(); }
    Count GetFailedValidationCount() const { return Call<"pupd_updater_failed_validation_count", Count>(); }
    Texts GetFailedValidationFiles() const { return List<"pupd_updater_failed_validation_files">(); }

    // Sizes have 64 bits because a 32-bit count of bytes ends just below 4 GiB.
    Size CalcDownloadSize() const { return Call<"pupd_updater_calc_download_size", Size>(); }
    // The result tells whether the call was accepted. The states Downloading, DownloadFailed and
    // Downloaded come from GetCurStatus().
    FFI::ExecStatus StartDownload() const { return Call<"pupd_updater_start_download", FFI::ExecStatus>(); }
    FFI::ExecStatus RestartFailedDownload() const { return Call<"pupd_updater_restart_failed_download", FFI::ExecStatus>(); }
    // Gives no result. GetCurStatus() distinguishes DownloadStopping from DownloadStopped, so read
    // it before relying on the stop.
    void StopDownload() const { Call<"pupd_updater_stop_download">(); }
    Count GetTotalDownloadCount() const { return Call<"pupd_updater_total_download_count", Count>(); }
    Count GetSuccessDownloadCount() const { return Call<"pupd_updater_succ_download_count", Count>(); }
    Size GetTotalDownloadSize() const { return Call<"pupd_updater_total_download_size", Size>(); }
    Size GetReceiveDownloadSize() const { return Call<"pupd_updater_recv_download_size", Size>(); }

    FFI::ExecStatus StartMigrateFiles() const { return Call<"pupd_updater_start_migrate_files", FFI::ExecStatus>(); }
    Count GetTotalMigrateCount() const { return Call<"pupd_updater_total_migration_count", Count>(); }
    Count GetSuccessMigrateCount() const { return Call<"pupd_updater_succ_migration_count", Count>(); }
    // clang-format on

  private:
    // Puts the updater in front of the other arguments: SetTaskNum(4) calls a function that takes
    // a void* and a 32-bit unsigned integer. The check turns use after Dispose() into an exception
    // instead of passing null to the library.
    template <FFI::Name name, class Result = void, class... Args>
    Result Call(Args... args) const {
        PelkoUpdaterCS::CheckAndThrow(ptr_);
        return FFI::Call<name, Result>(ptr_, args...);
    }
    template <FFI::Name name>
    Texts List() const {
        // The value true frees the list after copying, so nothing is left for the caller to
        // release. A null list throws.
        return PelkoUpdaterCS::IntPtr2StringList(Call<name, void*>(), true);
    }

    // Belongs to the library and is never dereferenced here. Dispose() sets it to null in this
    // object but not in copies.
    void* ptr_;
};
