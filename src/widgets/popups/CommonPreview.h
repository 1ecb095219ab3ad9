#pragma once

#include <vector>

#include "ui/Window.h"

namespace plorx {

enum PreviewTitle { COMMON_PREVIEW_DROP = 1, COMMON_PERVIEW_REWARD = 2 };

// Shows in one row what a chest or a drop would give. It only closes.
class CommonPreview : public Window {
 public:
  struct Entry {
    int id, count;
  };
  static Ref<CommonPreview> create(const std::vector<Entry>& entries) {
    return make<CommonPreview>(entries);
  }
  explicit CommonPreview(const std::vector<Entry>& entries);

  // A drop, unless told otherwise.
  void setTitle(PreviewTitle title);
};

}  // namespace plorx
