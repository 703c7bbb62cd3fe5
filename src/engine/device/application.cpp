/*
 * Keeps the quit state, an optional fixed answer about the network and a private copy of the
 * clipboard in one ApplicationState, which the static methods share. Quit() calls the handlers
 * that OnQuit() added. The browser and clipboard functions check whether SDL's video part is
 * initialized, and without it they leave the desktop alone.
 */
#include "engine/device/application.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <unistd.h>

#include <sstream>

#include "engine/engine.h"
#include "engine/tasks/log.h"

namespace engine {
namespace {

struct ApplicationState {
    Signal<> quitting;
    bool isQuitting = false;
    std::optional<Reachability> reachability;
    std::string clipboard;
};

ApplicationState& CurrentApplication() {
    return Engine::Part<ApplicationState>();
}

bool IsInstalled(const std::string& program) {
    const char* const path = std::getenv("PATH");
    std::istringstream folders(path ? path : "");
    for (std::string folder; std::getline(folders, folder, ':');)
        if (access((folder + "/" + program).c_str(), X_OK) == 0) return true;
    return false;
}

bool HasWindow() {
    return SDL_WasInit(SDL_INIT_VIDEO) != 0;
}

}  // namespace

void Application::Quit() {
    // The flag is set before the signal is called, so handlers see IsQuitting() as true, and a
    // handler that calls Quit() again returns here instead of starting a second round.
    if (std::exchange(CurrentApplication().isQuitting, true)) return;
    CurrentApplication().quitting.Call();
}

bool Application::IsQuitting() {
    return CurrentApplication().isQuitting;
}

void Application::OnQuit(const Life& owner, std::function<void()> handler) {
    CurrentApplication().quitting.Add(owner, [handler = std::move(handler)] {
        CallAndLogErrors("Application", "quitting", handler);
    });
}

Reachability Application::InternetReachability() {
    if (CurrentApplication().reachability) return *CurrentApplication().reachability;
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return Reachability::None;
    Reachability found = Reachability::None;
    constexpr unsigned Up = IFF_UP | IFF_RUNNING;
    // The mask keeps three flags and compares them with two: an interface counts if it is up and
    // running and is not a loopback. ifa_addr is null for an interface without an address.
    for (const ifaddrs* each = first; each; each = each->ifa_next)
        if (each->ifa_addr && (each->ifa_flags & (Up | IFF_LOOPBACK)) == Up)
            found = Reachability::LocalNetwork;
    freeifaddrs(first);
    return found;
}

void Application::SetInternetReachability(std::optional<Reachability> known) {
    // With nullopt, InternetReachability() asks the system again.
    CurrentApplication().reachability = known;
}

bool Application::OpenUrl(const std::string& url) {
    // The query of the URL may contain secrets, so it is not logged.
    const std::string urlWithoutQuery = url.substr(0, url.find('?'));
    if (!url.starts_with("https://") && !url.starts_with("http://")) {
        Log::Warning("Application", "cannot open {}: only http and https addresses are allowed",
                     urlWithoutQuery);
        return false;
    }
    if (!HasWindow()) return true;  // tests and automatic players open no browser
    // SDL starts xdg-open, and reports success even if it is missing.
    if (IsInstalled("xdg-open") && SDL_OpenURL(url.c_str()) == 0) return true;
    Log::Warning("Application", "cannot open {} in a browser: is xdg-open installed?",
                 urlWithoutQuery);
    return false;
}

std::string Application::SetClipboard(const std::string& text) {
    // Stored even if SDL fails afterwards. Clipboard() reads this copy only while there is no
    // window.
    CurrentApplication().clipboard = text;
    return HasWindow() && SDL_SetClipboardText(text.c_str()) != 0 ? SDL_GetError() : "";
}

std::string Application::Clipboard() {
    if (!HasWindow()) return CurrentApplication().clipboard;
    char* const text = SDL_GetClipboardText();
    // The caller owns SDL's text, so it is copied before it is freed.
    std::string copy = text;
    SDL_free(text);
    return copy;
}

}  // namespace engine
