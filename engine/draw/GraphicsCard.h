#pragma once

namespace engine {

// Whether there is one that draws: then nothing has to be simplified. Otherwise the processor does its work.
bool HasGraphicsCard();

}  // namespace engine
