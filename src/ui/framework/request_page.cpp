/*
 * Compares the page and window that were open at the request with the current ones, and publishes
 * the result in a shared flag while the response is handled.
 */
#include "ui/framework/request_page.h"

#include <utility>

#include "engine/engine.h"
#include "ui/framework/ui_mgr.h"

static bool& HasLeft() {
    struct RequestPageState {
        bool hasPlayerLeft = false;
    };
    return engine::Engine::Part<RequestPageState>().hasPlayerLeft;
}

RequestPage::RequestPage() : page_(UIMgr::CurrentPage()), window_(UIMgr::CurrentPageOrWindow()) {}

bool RequestPage::IsLeft() const {
    return (page_ != 0 && page_ != UIMgr::CurrentPage()) ||
           (window_ != 0 && !UIMgr::IsOpen(window_));
}

// Keeps the previous flag for the destructor, so that responses can be nested.
RequestPage::Response::Response(const RequestPage& page)
    : outer_(std::exchange(HasLeft(), page.IsLeft())) {}

RequestPage::Response::~Response() {
    HasLeft() = outer_;
}

bool RequestPage::HasPlayerLeft() {
    return HasLeft();
}
