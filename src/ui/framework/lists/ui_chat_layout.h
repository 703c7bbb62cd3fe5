// A list that starts at the bottom, with the newest item last.
#pragma once

#include "ui/framework/lists/item_sizes.h"
#include "ui/framework/lists/list_layout.h"

class UIChatLayout : public ListLayout {
  public:
    float minHeight = 50;  // assumed height of items that have not been visible yet

    // Slides to the newest item.
    void GotoEnd();
    BOOST_DESCRIBE_CLASS(UIChatLayout, (ListLayout), (minHeight), (), ())

  protected:
    void Measure(int count) override;
    Range FindShown(int count) override;
    void Draw(Range shown) override;
    engine::Vector2 Origin() const override { return {0, 0}; }

  private:
    ItemSizes heights_;
};
