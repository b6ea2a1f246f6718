#pragma once
#include "engine/ui/Text.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// The message that asks or tells something everywhere in the game. Texts are finished texts. What the makers
// return is to be started by RequestBegin or Show.
class CommonDialog : public ButtonDialog {
public:
    using DialogPtr = engine::Ptr<CommonDialog>;

    // co_await CommonDialog::Tell(text);  if (co_await CommonDialog::Ask(text)) …
    static engine::Routine Tell(std::string text);
    static engine::Answer<bool> Ask(std::string text);
    using ButtonDialog::Ask;

    static DialogPtr Generate(SizeType sizeType, EndedDelegate onEnded = nullptr,
                              SelectedDelegate onSelected = nullptr);
    static DialogPtr GenerateSelection(const std::string& text, EndedDelegate onEnded = nullptr,
                                       SelectedDelegate onSelected = nullptr);  // OK and cancel
    static DialogPtr GenerateOK(const std::string& text, EndedDelegate onEnded = nullptr,
                                SelectedDelegate onSelected = nullptr);
    static DialogPtr GenerateClose(const std::string& text, EndedDelegate onEnded = nullptr,
                                   SelectedDelegate onSelected = nullptr);  // its button counts as cancel

    // The same over the screen mask and every other dialog.
    static DialogPtr SystemGenerate(SizeType sizeType, EndedDelegate onEnded = nullptr,
                                    SelectedDelegate onSelected = nullptr);
    static DialogPtr SystemGenerateSelection(const std::string& text, EndedDelegate onEnded = nullptr,
                                             SelectedDelegate onSelected = nullptr);
    static DialogPtr SystemGenerateOK(const std::string& text, EndedDelegate onEnded = nullptr,
                                      SelectedDelegate onSelected = nullptr);
    static DialogPtr SystemGenerateClose(const std::string& text, EndedDelegate onEnded = nullptr,
                                         SelectedDelegate onSelected = nullptr);

    // The small size has no title.
    CommonDialog& SetupBase(std::optional<SizeType> sizeType, EndedDelegate onEnded,
                            SelectedDelegate onSelected);
    void SetText(const std::string& label);
    void SetTitle(const std::string& label);
    void SetTitle(const char* label) { SetTitle(std::string(label)); }
    void SetTitle(bool visible);

private:
    engine::Ptr<engine::Text> Title;  // in the title row
    engine::Ptr<engine::Text> Text;

    BOOST_DESCRIBE_CLASS(CommonDialog, (ButtonDialog), (), (), (Title, Text))
};

}  // namespace game
