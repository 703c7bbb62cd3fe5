/*
 * Passes a file's text to a handler and catches what the handler throws, including the parse error
 * from the template overload. `failed` is therefore used twice: by the loader, and here with the
 * path and error text.
 */
#include "core/utils/json_helper.h"

#include "engine/tasks/log.h"

void JsonHelper::LoadJson(const engine::Owner* owner, const std::string& path,
                          std::function<void(const std::string&)> onLoaded,
                          AssetsManager::Failed failed) {
    AssetsManager::Load(
        owner, path,
        [path, onLoaded = std::move(onLoaded), failed](const std::string& text) {
            try {
                if (onLoaded) onLoaded(text);
            } catch (const std::exception& error) {
                const std::string problem = fmt::format("{}: {}", path, error.what());
                engine::Log::Error("Json", "Failed to parse JSON from {}", problem);
                if (failed) failed(problem);
            }
        },
        failed);
}
