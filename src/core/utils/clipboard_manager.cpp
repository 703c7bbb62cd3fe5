/*
 * Passes text to the engine's clipboard and turns the returned error message into a bool, where an
 * empty message means success; each outcome is logged.
 */
#include "core/utils/clipboard_manager.h"

#include "engine/device/application.h"
#include "engine/tasks/log.h"

using engine::Log;

bool ClipboardManager::CopyToClipboard(const std::string& copyText) {
    if (copyText.empty()) {
        Log::Warning("Clipboard", "复制内容为空，取消操作");
        return false;
    }
    if (const std::string error = engine::Application::SetClipboard(copyText); !error.empty()) {
        Log::Error("Clipboard", "剪贴板复制失败：{}", error);
        return false;
    }
    Log::Info("Clipboard", "复制成功：{}", copyText);
    return true;
}
