#include "engine/device/application.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>

#include "engine/engine.h"
#include "engine/tasks/log.h"

namespace engine {
namespace {

struct State {
    Signal<> quitting;
    bool isQuitting = false;
    std::optional<Reachability> reachability;
    std::string clipboard;
};

State& Now() {
    return Engine::Part<State>();
}

bool HasWindow() {
    return SDL_WasInit(SDL_INIT_VIDEO) != 0;
}

}  // namespace

void Application::Quit() {
    if (std::exchange(Now().isQuitting, true)) return;
    Now().quitting.Call();
}

bool Application::IsQuitting() {
    return Now().isQuitting;
}

void Application::OnQuit(const Life& owner, std::function<void()> handler) {
    Now().quitting.Add(
        owner, [handler = std::move(handler)] { Guarded("Application", "quitting", handler); });
}

Reachability Application::InternetReachability() {
    if (Now().reachability) return *Now().reachability;
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return Reachability::None;
    Reachability found = Reachability::None;
    constexpr unsigned Up = IFF_UP | IFF_RUNNING;
    for (const ifaddrs* each = first; each; each = each->ifa_next)
        if (each->ifa_addr && (each->ifa_flags & (Up | IFF_LOOPBACK)) == Up)
            found = Reachability::LocalNetwork;
    freeifaddrs(first);
    return found;
}

void Application::SetInternetReachability(std::optional<Reachability> known) {
    Now().reachability = known;
}

bool Application::OpenUrl(const std::string& url) {
    const std::string told = url.substr(0, url.find('?'));  // the query may contain secrets
    if (!url.starts_with("https://") && !url.starts_with("http://")) {
        Log::Warning("Application", "not opened, since it is no web address: {}", told);
        return false;
    }
    if (SDL_OpenURL(url.c_str()) == 0) return true;
    Log::Warning("Application", "no browser for {}: {}", told, SDL_GetError());
    return false;
}

std::string Application::SetClipboard(const std::string& text) {
    Now().clipboard = text;
    return HasWindow() && SDL_SetClipboardText(text.c_str()) != 0 ? SDL_GetError() : "";
}

std::string Application::Clipboard() {
    if (!HasWindow()) return Now().clipboard;
    char* const text = SDL_GetClipboardText();
    std::string copy = text;
    SDL_free(text);
    return copy;
}

}  // namespace engine
