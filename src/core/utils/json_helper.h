// Reads and writes JSON in the format of the game's files: indented, numbers with four decimals.
// Keys are read in upper or lower case.
//
//   JsonHelper::LoadJson<ActorAni>(this, path, [this](ActorAni clips) { Use(std::move(clips)); });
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

    // Loads and parses a file and passes it to onLoaded, possibly before returning. Calls `failed`
    // if the file can't be loaded or parsed, or if onLoaded throws.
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
    // Loads a file and passes its text to onLoaded, without parsing it.
    static void LoadJson(const engine::Owner* owner, const std::string& path,
                         std::function<void(const std::string& text)> onLoaded,
                         AssetsManager::Failed failed = {});
};
