#include "engine/navigation/Navigation.h"
#include "ProjectFolder.h"

namespace
{
// Most tests play in the same places, so they share the ways there, as games of one player do. Each file is complete as
// soon as it has its name, and never changes.
[[maybe_unused]] const bool isShared = (Navigation::KeepIn(PROJECT_FOLDER "/build/ways"), true);
} // namespace
