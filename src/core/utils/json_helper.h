// JSON as the game's own files have it: indented, numbers with four decimals, keys in any case.
//
//   JsonHelper::LoadJson<ActorRig>(this, path, [this](ActorRig rig) { Use(std::move(rig)); });
#pragma once

#include "assets/assets_manager.h"
#include "engine/files/records.h"

struct JsonHelper {
    template <class T>
    static std::string ToJson(const T& object) {
        return engine::WriteRecord(object, engine::Layout::Indented);
    }
    template <class T>
    static engine::Result<T> FromJson(std::string_view text, std::string_view source = "JSON") {
        return engine::ReadRecord<T>(text, source, engine::Keys::AnyCase);
    }

    // Perhaps at once. A text that is wrong, or a callback that fails, is logged with its file, and
    // `failed` hears of it, as of a file that cannot be had.
    template <class T>
    static void LoadJson(const engine::Owner* owner, const std::string& path,
                         std::function<void(T)> onLoaded, AssetsManager::Failed failed = {}) {
        LoadJson(
            owner, path,
            [path, onLoaded = std::move(onLoaded)](const std::string& text) {
                engine::Result<T> read = FromJson<T>(text);
                if (!read) throw std::runtime_error(read.error);
                if (onLoaded) onLoaded(std::move(*read));
            },
            std::move(failed));
    }
    // The text itself.
    static void LoadJson(const engine::Owner* owner, const std::string& path,
                         std::function<void(const std::string& text)> onLoaded,
                         AssetsManager::Failed failed = {});
};
