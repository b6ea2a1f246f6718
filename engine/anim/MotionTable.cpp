/*
 * Loads motion tables from content files and finds the motion for a trigger and a state. Load
 * resolves the path and caches the result of Read, which in turn calls ReadEntry for each motion.
 * Errors in the content surface as ContentError, which Load logs before it returns null.
 */
#include "engine/anim/MotionTable.h"

#include "engine/core/Log.h"
#include "engine/resources/Resources.h"

namespace engine {

// States count from 1, so state 2 selects entries[1]. State 0 wraps around to a huge index and
// fails the range check, like a state beyond the list. The returned pointer refers to an element
// of this table.
const MotionTable::Entry* MotionTable::Find(std::string_view trigger, int state) const {
    auto found = triggers.find(trigger);
    if (found == triggers.end()) return nullptr;
    const std::vector<Entry>& entries = found->second;  // one for each state, or one for all states
    std::size_t index = entries.size() == 1 ? 0 : static_cast<std::size_t>(state - 1);
    return index < entries.size() && entries[index].motion ? &entries[index] : nullptr;
}

MotionTable::Entry MotionTable::ReadEntry(const ContentNode& from) const {
    Entry entry{.fade = fade};
    const bool hasMotion = !from.Is(ContentNode::Kind::Null);
    // A null keeps its place in the list, so the entries after it still match their states. Find
    // returns null for it.
    if (!hasMotion) return entry;

    // An entry is either just the name of a motion or an object that can also override the fade
    // and mirroring.
    const ContentNode* motion = from.Is(ContentNode::Kind::Object) ? from.Find("motion") : &from;
    if (!motion) from.FailExpecting("\"motion\"");
    entry.motion = model->FindMotion(motion->Text());
    if (!entry.motion) motion->FailExpecting("a motion of the model instead of \"" + motion->text + "\"");

    if (auto* seconds = from.Find("fade")) entry.fade = static_cast<float>(seconds->Number());
    if (auto* mirrored = from.Find("mirrored")) entry.isMirrored = mirrored->Bool();
    return entry;
}

MotionTable MotionTable::Read(const ContentNode& from, std::string name) {
    const ContentNode* model = from.Find("model");
    const ContentNode* triggers = from.Find("triggers");
    if (!model || !triggers) from.FailExpecting("\"model\" and \"triggers\"");

    MotionTable table;
    table.name = std::move(name);
    table.model = Model::Load(model->Text());
    if (!table.model) model->FailExpecting("an existing model");
    if (auto* root = from.Find("root")) table.root = root->Text();
    if (auto* feet = from.Find("feet"))
        for (const ContentNode& foot : feet->List()) table.feet.push_back(foot.Text());
    if (auto* seconds = from.Find("fade")) table.fade = static_cast<float>(seconds->Number());

    // The model and the default fade must be set by now, because ReadEntry uses both.
    for (auto& [trigger, motions] : triggers->Object()) {
        auto& entries = table.triggers[trigger];
        if (motions.Is(ContentNode::Kind::List)) {
            for (const ContentNode& motion : motions.items) entries.push_back(table.ReadEntry(motion));
        } else {
            entries.push_back(table.ReadEntry(motions));
        }
    }
    return table;
}

MotionTableRef MotionTable::Load(const std::string& path) {
    static std::map<std::string, MotionTableRef> tablesByFile;
    std::string file = Resources::FindFile(path, {".motions"});
    if (file.empty()) {
        LogError("there is no motion table " + path);
        return nullptr;
    }

    // The key is the resolved file, so different paths to one file share a table. After an error
    // the cached value stays null, and the next call tries again.
    MotionTableRef& table = tablesByFile[file];
    if (table) return table;
    try {
        ContentNode content = ContentNode::Parse(*Resources::Text(path, {".motions"}), file);
        // The name is the part after the last slash. Without a slash, npos + 1 is 0, and the whole
        // path is used.
        table = std::make_shared<MotionTable>(Read(content, path.substr(path.find_last_of('/') + 1)));
    } catch (const ContentError& error) {
        LogError(error.what());
    }
    return table;
}

void FieldTraits<MotionTableRef>::Read(const ContentNode& from, MotionTableRef& field, ReferenceResolver&) {
    field = MotionTable::Load(from.Text());
    if (!field) from.FailExpecting("an existing motion table instead of \"" + from.text + "\"");
}

}  // namespace engine
