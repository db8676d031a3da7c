#include "creatures/spawning/SpawnPlace.h"

#include "engine/Application.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"

namespace Game
{
namespace
{
bool HasWay(const Vector3& from, const Vector3& to)
{
    NavMeshPath path;
    return Navigation::Current().CalculatePath(from, to, path) && path.status == NavMeshPath::Status::Complete;
}
} // namespace

SpawnPlace::SpawnPlace(const Vector3& around, float radius, float sampleDistance)
{
    Random& random = Application::Current().GetRandom();
    for (int attempt = 0; attempt < 10; ++attempt)
    {
        const Vector3 direction = Math::Normalize(random.InsideUnitSphere());
        point = around + direction * random.Range(0.0f, radius);
        ground = Navigation::Current().SamplePosition(point, sampleDistance);
        if (!ground || HasWay(around, *ground))
            return;
    }
}
} // namespace Game
