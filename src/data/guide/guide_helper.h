// The interface through which data modules and panels use the guides of the lobby. The class
// LobbyGuides implements it.
#pragma once

#include <string_view>

#include "core/pluggable.h"
#include "ui/framework/guide_view_binding.h"

class UIViewProperties;

class GuideModule : public Pluggable<GuideModule> {
  public:
    virtual ~GuideModule() = default;
    // Adds a guide with its steps to the lobby.
    virtual void GenGuideTree(int /*guideId*/) {}
    // Lets guides point at these nodes, which exist on every page of the lobby.
    virtual void AddPublicViewProperties(UIViewProperties&) {}
    // Returns the buttons of the front panel, or null if it has none. They are updated regularly.
    virtual GuideViewBinding* CurrentBinding() { return nullptr; }
};

struct GuideHelper {
    static bool IsForceGuide(int guideId);
    static GuideModule& GetGuideModule() { return GuideModule::Current(); }
    // Returns a button of the front panel by its key in the table GuideStep, or null if the button
    // can't be pressed now.
    static const GuideViewBinding::ButtonEntry* TryGetGuideViewBinding(std::string_view buttonKey) {
        const GuideViewBinding* const binding = GetGuideModule().CurrentBinding();
        return binding ? binding->GetButtonEntry(buttonKey) : nullptr;
    }
};
