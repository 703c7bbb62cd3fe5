// What the data know of the lobby's guides, and who leads them.
#pragma once

#include <string_view>

#include "core/asked_of.h"
#include "ui/framework/guide_view_binding.h"

class UIViewProperties;

class GuideModule : public AskedOf<GuideModule> {
  public:
    virtual ~GuideModule() = default;
    // From now on it leads through that guide.
    virtual void GenGuideTree(int /*guideId*/) {}
    // Nodes that are there on every page of the lobby, and may be pointed at.
    virtual void AddPublicViewProperties(UIViewProperties&) {}
    // The buttons of the panel that was last found on top; null when it has none.
    virtual GuideViewBinding* CurrentBinding() { return nullptr; }
};

struct GuideHelper {
    static bool IsForceGuide(int guideId);
    static GuideModule& GetGuideModule() { return GuideModule::Current(); }
    // A button of the panel on top by its key in GuideStep; null when it cannot be pressed now.
    static const GuideViewBinding::ButtonEntry* TryGetGuideViewBinding(std::string_view buttonKey) {
        const GuideViewBinding* const binding = GetGuideModule().CurrentBinding();
        return binding ? binding->GetButtonEntry(buttonKey) : nullptr;
    }
};
