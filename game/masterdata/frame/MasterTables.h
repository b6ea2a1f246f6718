#pragma once
#include <cstddef>

#include "flatbuffers/flatbuffers.h"
#include "game/masterdata/frame/MasterRows.h"

namespace game {

// The name of a master table, and the functions that verify its binary data. The build generates the list of
// all tables. Include this header only where rows are read directly, because it includes FlatBuffers.
struct MasterTableType {
    const char* name;
    bool (*verify[2])(flatbuffers::Verifier&);  // indexed by DatabaseEnum::GetFromType
};
extern const MasterTableType masterTableTypes[];
extern const std::size_t masterTableCount;

template <class Root>
bool Verify(flatbuffers::Verifier& verifier) {
    return verifier.VerifyBuffer<Root>(nullptr);
}

// Gives access to the columns of a row, as in As<MasterData::CountryServer>(row).Id().
template <class View>
const View& As(MasterRows::Row row) {
    return reinterpret_cast<const View&>(*row);
}

// Copies the value of a column to the corresponding field of a record.
inline void CopyColumn(int& field, int column) { field = column; }
inline void CopyColumn(float& field, float column) { field = column; }
inline void CopyColumn(bool& field, bool column) { field = column; }
inline void CopyColumn(MasterText& field, const flatbuffers::String* column) {
    field = column ? MasterText(column->string_view()) : MasterText();
}

}  // namespace game
