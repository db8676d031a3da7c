#include "creatures/spawning/SpawnPlace.h"

#include "engine/Application.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"

namespace Game
{
SpawnPlace::SpawnPlace(const Vector3& around, float radius, float sampleDistance)
{
    Random& random = Application::Current().GetRandom();
    const Vector3 direction = Math::Normalize(random.InsideUnitSphere());
    point = around + direction * random.Range(0.0f, radius);
    ground = Navigation::Current().SamplePosition(point, sampleDistance);
}
} // namespace Game
