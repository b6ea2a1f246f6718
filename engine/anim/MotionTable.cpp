#include "engine/anim/MotionTable.h"

#include "engine/core/Log.h"
#include "engine/resources/Resources.h"

namespace engine {

const MotionTable::Entry* MotionTable::Find(std::string_view trigger, int state) const {
    auto found = triggers.find(trigger);
    if (found == triggers.end()) return nullptr;
    const std::vector<Entry>& entries = found->second;
    std::size_t place = entries.size() == 1 ? 0 : static_cast<std::size_t>(state - 1);
    return place < entries.size() && entries[place].motion ? &entries[place] : nullptr;
}

MotionTable::Entry MotionTable::ReadEntry(const ContentNode& from) const {
    Entry entry{nullptr, fade};
    if (from.Is(ContentNode::Kind::Null)) return entry;  // a state without a motion
    const ContentNode* motion = from.Is(ContentNode::Kind::Object) ? from.Find("motion") : &from;
    if (!motion) from.Fail("\"motion\"");
    entry.motion = model->FindMotion(motion->Text());
    if (!entry.motion) motion->Fail("a motion of the model instead of \"" + motion->text + "\"");
    if (auto* own = from.Find("fade")) entry.fade = static_cast<float>(own->Number());
    if (auto* mirrored = from.Find("mirrored")) entry.isMirrored = mirrored->Bool();
    return entry;
}

MotionTable MotionTable::Read(const ContentNode& from, std::string name) {
    MotionTable table;
    table.name = std::move(name);
    const ContentNode *model = from.Find("model"), *triggers = from.Find("triggers");
    if (!model || !triggers) from.Fail("\"model\" and \"triggers\"");
    table.model = Model::Load(model->Text());
    if (!table.model) model->Fail("a model that is there");
    if (auto* root = from.Find("root")) table.root = root->Text();
    if (auto* feet = from.Find("feet"))
        for (const ContentNode& foot : feet->List()) table.feet.push_back(foot.Text());
    if (auto* fade = from.Find("fade")) table.fade = static_cast<float>(fade->Number());
    for (auto& [trigger, motions] : triggers->Object()) {
        auto& entries = table.triggers[trigger];
        if (!motions.Is(ContentNode::Kind::List)) entries.push_back(table.ReadEntry(motions));
        for (const ContentNode& motion : motions.items) entries.push_back(table.ReadEntry(motion));
    }
    return table;
}

MotionTableRef MotionTable::Load(const std::string& path) {
    static std::map<std::string, MotionTableRef> loaded;  // by file
    std::string file = Resources::File(path, {".motions"});
    if (file.empty()) {
        LogError("there are no motions " + path);
        return nullptr;
    }
    MotionTableRef& table = loaded[file];
    if (table) return table;
    try {
        ContentNode content = ContentNode::Parse(*Resources::Text(path, {".motions"}), file);
        table = std::make_shared<MotionTable>(Read(content, path.substr(path.find_last_of('/') + 1)));
    } catch (const ContentError& error) {
        LogError(error.what());
    }
    return table;
}

void FieldTraits<MotionTableRef>::Read(const ContentNode& from, MotionTableRef& field, PrefabReader&) {
    field = MotionTable::Load(from.Text());
    if (!field) from.Fail("a motion table that is there instead of \"" + from.text + "\"");
}

}  // namespace engine
