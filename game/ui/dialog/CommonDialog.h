#pragma once
#include "engine/ui/Text.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// The standard dialog for messages and questions. Pass the texts themselves, not their keys. ShowMessage and
// Ask also open the dialog. The Generate functions only create it; open it with RequestBegin or Show.
class CommonDialog : public ButtonDialog {
public:
    using DialogPtr = engine::Ptr<CommonDialog>;

    // co_await CommonDialog::ShowMessage(text);  if (co_await CommonDialog::Ask(text)) …
    static engine::Routine ShowMessage(std::string text);
    static engine::Task<bool> Ask(std::string text);
    using ButtonDialog::Ask;

    static DialogPtr Generate(SizeType sizeType, EndedDelegate onEnded = nullptr,
                              SelectedDelegate onSelected = nullptr);
    static DialogPtr GenerateSelection(const std::string& text, EndedDelegate onEnded = nullptr,
                                       SelectedDelegate onSelected = nullptr);  // with OK and Cancel buttons
    static DialogPtr GenerateOK(const std::string& text, EndedDelegate onEnded = nullptr,
                                SelectedDelegate onSelected = nullptr);
    static DialogPtr GenerateClose(const std::string& text, EndedDelegate onEnded = nullptr,
                                   SelectedDelegate onSelected = nullptr);  // the result is Cancel

    // Like Generate, but the dialog appears in front of the screen mask and all other dialogs.
    static DialogPtr SystemGenerate(SizeType sizeType, EndedDelegate onEnded = nullptr,
                                    SelectedDelegate onSelected = nullptr);
    static DialogPtr SystemGenerateSelection(const std::string& text, EndedDelegate onEnded = nullptr,
                                             SelectedDelegate onSelected = nullptr);
    static DialogPtr SystemGenerateOK(const std::string& text, EndedDelegate onEnded = nullptr,
                                      SelectedDelegate onSelected = nullptr);
    static DialogPtr SystemGenerateClose(const std::string& text, EndedDelegate onEnded = nullptr,
                                         SelectedDelegate onSelected = nullptr);

    // Hides the title if the size is CommonSmall.
    CommonDialog& SetupBase(std::optional<SizeType> sizeType, EndedDelegate onEnded,
                            SelectedDelegate onSelected);
    void SetText(const std::string& label);
    void SetTitle(const std::string& label);
    void SetTitle(const char* label) { SetTitle(std::string(label)); }
    void SetTitle(bool visible);

private:
    engine::Ptr<engine::Text> Title;  // its parent is the title row
    engine::Ptr<engine::Text> Text;

    BOOST_DESCRIBE_CLASS(CommonDialog, (ButtonDialog), (), (), (Title, Text))
};

}  // namespace game
