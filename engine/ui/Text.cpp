#include "engine/ui/Text.h"

#include "engine/core/Register.h"

namespace engine {

void Text::Changed() {
    Redraw();
    MarkSizeChanged();
}

void Text::SetText(std::string text) {
    if (Content == text) return;
    Content = std::move(text);
    Changed();
}

void Text::SetSize(float size) {
    if (Size == size) return;
    Size = size;
    Changed();
}

void Text::SetBestFit(bool value, float min, float max) {
    BestFit = value, MinSize = min, MaxSize = max;
    Changed();
}

void Text::SetAlign(Alignment align) {
    Align = align;
    Changed();
}

void Text::SetLineSpacing(float share) {
    LineSpacing = share;
    Changed();
}

void Text::SetWraps(bool value) {
    Wraps = value;
    Changed();
}

void Text::SetTruncates(bool value) {
    Truncates = value;
    Changed();
}

void Text::SetReadsTags(bool value) {
    ReadsTags = value;
    Changed();
}

REGISTER_COMPONENT(Text)

}  // namespace engine
