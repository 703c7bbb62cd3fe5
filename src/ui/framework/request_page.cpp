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

RequestPage::RequestPage() : uid_(UIMgr::CurrentPage()) {}

RequestPage::Response::Response(const RequestPage& page)
    : outer_(std::exchange(HasLeft(), page.uid_ != 0 && page.uid_ != UIMgr::CurrentPage())) {}

RequestPage::Response::~Response() {
    HasLeft() = outer_;
}

bool RequestPage::HasPlayerLeft() {
    return HasLeft();
}
