// Lets an AssetSource find out where a template refers to an asset. Used to report missing files.
#pragma once

namespace engine {

// If an AssetSource is also a TemplateLineListener, this function is called before each part of the
// template that can refer to assets is read. If the reference is in a piece, `line` is that of the
// template's own `use` line.
class TemplateLineListener {
  public:
    virtual ~TemplateLineListener() = default;
    virtual void OnLine(int line) = 0;
};

}  // namespace engine
