/*
 * Names the text type of master tables and declares FlatBuffers' row type without including
 * FlatBuffers.
 */
#pragma once
#include "game/core/Text.h"

namespace flatbuffers {
class Table;
}

namespace game {

using MasterText = Text;

}  // namespace game
