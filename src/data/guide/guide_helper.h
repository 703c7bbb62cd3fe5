// The interface through which the data modules and panels use the lobby's guides. LobbyGuides
// implements it.
#pragma once

#include <string_view>

#include "core/pluggable.h"
#include "ui/framework/guide_view_binding.h"

class UIViewProperties;

class GuideModule : public Pluggable<GuideModule> {
  public:
    virtual ~GuideModule() = default;
    // Adds a guide to the lobby.
    virtual void GenGuideTree(int /*guideId*/) {}
    // Adds the nodes that exist on every page of the lobby, so that guides can point at them.
    virtual void AddPublicViewProperties(UIViewProperties&) {}
    // Returns the buttons of the panel that was in front at the last check, or null if it has none.
    virtual GuideViewBinding* CurrentBinding() { return nullptr; }
};

struct GuideHelper {
    static bool IsForceGuide(int guideId);
    static GuideModule& GetGuideModule() { return GuideModule::Current(); }
    // Returns a button of the front panel by its key in the table GuideStep. Null if it can't be
    // pressed now.
    static const GuideViewBinding::ButtonEntry* TryGetGuideViewBinding(std::string_view buttonKey) {
        const GuideViewBinding* const binding = GetGuideModule().CurrentBinding();
        return binding ? binding->GetButtonEntry(buttonKey) : nullptr;
    }
};
