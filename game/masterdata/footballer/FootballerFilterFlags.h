/*
 * Each single position or star rating has a bit of its own, and the group values are the sums of
 * their members' bits, so one mask can select any combination.
 */
#pragma once
#include <boost/describe/enum.hpp>

namespace game {

// Bit masks for filtering footballer lists: the positions and rarities to include.
enum class FootballerPositionTypeFlags {
    None = 0,
    Lwf = 1,
    St = 2,
    Rwf = 4,
    Fw = 7,
    Lam = 8,
    Cam = 16,
    Ram = 32,
    Lmf = 64,
    Cmf = 128,
    Rmf = 256,
    Lwb = 512,
    Cdm = 1024,
    Rwb = 2048,
    // Sum of Lam to Rwb, 8 + 16 + ... + 2048. A new position must also be added to its group, to
    // All and to the describe list below.
    Mf = 4088,
    Lsb = 4096,
    Cb = 8192,
    Rsb = 16384,
    Df = 28672,
    Gk = 32768,
    All = 65535
};
BOOST_DESCRIBE_ENUM(FootballerPositionTypeFlags, None, Lwf, St, Rwf, Fw, Lam, Cam, Ram, Lmf, Cmf, Rmf, Lwb,
                    Cdm, Rwb, Mf, Lsb, Cb, Rsb, Df, Gk, All)

enum class FootballerRarityFlags {
    None = 0,
    Star1 = 1,
    Star2 = 2,
    Star3 = 4,
    Star4 = 8,
    // StarN is 1 << (N - 1), so five stars are 1 << 4 = 16.
    Star5 = 16,
    Star6 = 32,
    Star7 = 64,
    All = 127
};
BOOST_DESCRIBE_ENUM(FootballerRarityFlags, None, Star1, Star2, Star3, Star4, Star5, Star6, Star7, All)

}  // namespace game
