// What the data know of the lobby's guides, and who leads them.
#pragma once

#include "core/asked_of.h"

class UIViewProperties;

class GuideModule : public AskedOf<GuideModule> {
  public:
    virtual ~GuideModule() = default;
    // From now on it leads through that guide.
    virtual void GenGuideTree(int /*guideId*/) {}
    // Nodes that are there on every page of the lobby, and may be pointed at.
    virtual void AddPublicViewProperties(UIViewProperties&) {}
};

struct GuideHelper {
    static bool IsForceGuide(int guideId);
    static GuideModule& GetGuideModule() { return GuideModule::Current(); }
};
