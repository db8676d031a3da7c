#pragma once

// Rounding errors, in seconds, that a sum of frame times may have.
inline constexpr double timeTolerance = 1e-5;
