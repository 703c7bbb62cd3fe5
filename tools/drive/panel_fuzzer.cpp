#include "drive/panel_fuzzer.h"

#include "ui/framework/ui_mgr.h"

void PanelFuzzer::Update(double seconds) {
    time_ += seconds;
    if (time_ < next_) return;
    next_ = time_ + 0.05 * static_cast<double>(random_() % 20);
    const std::vector<const PanelInfo*> panels = UIMgr::Registered();
    const PanelInfo& panel = *panels[random_() % panels.size()];
    switch (random_() % 8) {
        case 0:  // closes the panel and destroys its view, as a logout does
            if (Panels::IsOpen(panel)) Panels::Find(panel).Dispose();
            break;
        case 1:
        case 2:
            Panels::Open(panel, {}, {});
            Panels::Close(panel);
            break;
        case 3:
        case 4:
        case 5:
            Panels::Open(panel, {}, {});
            break;
        default:  // closes an open panel, so that not too many are open
            if (const auto& opens = UIMgr::Opens(); !opens.empty())
                if (const UIView* const view = opens[random_() % opens.size()].Get())
                    for (const PanelInfo* open : panels)
                        if (open->uid == view->m_Uid) Panels::Close(*open);
    }
}
