/*
 * Scatters small plants over a terrain and adds those near the camera to the picture. The ground
 * is split into square fields, which are grown for each plant when they first come within reach
 * and then kept. Enabled covers and gaps stand in two shared lists: growing looks up the gaps, and
 * a gap that appears, moves or goes tells the covers. They only empty the fields around it, and
 * the next time these are shown they grow anew.
 */
#include "engine/render/GroundCover.h"

#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/physics/Mesh.h"
#include "engine/render/Drawing.h"

REGISTER_TYPE(GroundCover)
REGISTER_TYPE(GroundCoverGap)

namespace
{
constexpr float fieldSize = 12; // metres
constexpr float growing = 0.3f; // share of the distance over which a tuft grows to its full size

int FieldsAlong(float length)
{
    // Rounds up, so the last field may stick out: 100 m take 9 fields, or 108 m. Grow drops the
    // tufts beyond the edge.
    return static_cast<int>(std::ceil(length / fieldSize));
}

// The fields along a side of this length that lie within reach of a place.
struct FieldsNear
{
    // At place 30 with reach 20 on a side of 100 m, these are fields 0 to 4. Far outside the
    // terrain, first ends up above last and loops over them do nothing.
    FieldsNear(float place, float reach, float length)
        : first(std::max(static_cast<int>((place - reach) / fieldSize), 0)),
          last(std::min(static_cast<int>((place + reach) / fieldSize), FieldsAlong(length) - 1))
    {
    }
    int first;
    int last;
};

float SlopeAt(const TerrainData& data, float x, float z) // in degrees
{
    constexpr float reach = 0.6f;
    const Vector2 rise(
        data.HeightAt(x + reach, z) - data.HeightAt(x - reach, z),
        data.HeightAt(x, z + reach) - data.HeightAt(x, z - reach));
    // The heights are compared across 2 * reach = 1.2 m in each direction, so a rise of 1.2 m
    // along x alone gives 45 degrees.
    return glm::degrees(std::atan(glm::length(rise) / (2 * reach)));
}

// Filled by OnEnable and emptied by OnDisable, so they hold only what is enabled.
std::vector<Ref<GroundCover>> covers;
std::vector<Ref<GroundCoverGap>> gaps;
} // namespace

void GroundCover::OnEnable()
{
    Shown::OnEnable();
    covers.emplace_back(this);
}

void GroundCover::OnDisable()
{
    std::erase(covers, Ref<GroundCover>(this));
    Shown::OnDisable();
}

void GroundCover::Regrow(const Vector3& place, float radius)
{
    const Ref<Terrain> terrain = GetGameObject().GetComponentInParent<Terrain>();
    if (!terrain || !terrain->Data())
        return;
    // Fields are counted from the corner at this object's position; its rotation plays no part.
    const Vector3 at = place - GetTransform().Position(), size = terrain->Data()->size;
    const FieldsNear columns(at.x, radius, size.x), rows(at.z, radius, size.z);
    // A plant's list is empty until it has first been shown, and stays so without a mesh. Indexing
    // it then would go out of bounds.
    for (std::vector<Field>& fields : _fields)
        for (int row = rows.first; row <= rows.last && !fields.empty(); ++row)
            for (int column = columns.first; column <= columns.last; ++column)
                fields[static_cast<std::size_t>(row * FieldsAlong(size.x) + column)] = {};
}

void GroundCover::Show(Drawing& drawing, Render::World& world)
{
    const Ref<Terrain> terrain = GetGameObject().GetComponentInParent<Terrain>();
    if (!terrain || !terrain->Data())
        return;
    // The inverse of the view matrix holds the eye's place in its last column and the direction
    // used as ahead in its third.
    const Matrix4 toWorld = glm::inverse(world.camera.view);
    const Vector3 eye = Vector3(toWorld[3]) - GetTransform().Position(), ahead = Vector3(toWorld[2]);
    _fields.resize(_plants.size());
    for (std::size_t i = 0; i < _plants.size(); ++i)
        if (_plants[i].mesh)
            Show(i, eye, ahead, *terrain->Data(), drawing, world);
}

void GroundCover::Show(
    std::size_t plant, const Vector3& eye, const Vector3& ahead, const TerrainData& data, Drawing& drawing,
    Render::World& world)
{
    const Plant& kind = _plants[plant];
    std::vector<Field>& fields = _fields[plant];
    // Changes something only the first time or when the terrain's size changes; otherwise the
    // grown fields stay.
    fields.resize(static_cast<std::size_t>(FieldsAlong(data.size.x) * FieldsAlong(data.size.z)));
    const Render::MeshId mesh = drawing.IdOf(kind.mesh);
    const float sway = drawing.SwayOf(kind.material);
    const Vector3 place = GetTransform().Position();
    const float reach = kind.distance * drawing.quality.detailBias;
    const FieldsNear columns(eye.x, reach, data.size.x), rows(eye.z, reach, data.size.z);
    for (int row = rows.first; row <= rows.last; ++row)
        for (int column = columns.first; column <= columns.last; ++column)
        {
            const Vector2 middle = (Vector2(column, row) + 0.5f) * fieldSize - Vector2(eye.x, eye.z);
            // The margin of a whole field is more than the 8.5 m from its middle to a corner, so a
            // field that is partly in front stays. Looking down by 30 degrees or more, no field is
            // skipped, since ground behind the eye may then be in view.
            if (middle.x * ahead.x + middle.y * ahead.z < -fieldSize && ahead.y > -0.5f)
                continue; // behind the camera
            Field& field = fields[static_cast<std::size_t>(row * FieldsAlong(data.size.x) + column)];
            if (!field.isGrown)
                Grow(plant, column, row, data, field);
            for (const Tuft& tuft : field.tufts)
            {
                const float away = glm::distance(tuft.position, eye) / reach;
                if (away >= 1)
                    continue;
                // Tufts grow in instead of popping up: with a reach of 40 m they are full size up
                // to 28 m, half size at 34 m and gone at 40 m.
                const float size = tuft.size * std::min((1 - away) / growing, 1.0f);
                const Vector2 turn = tuft.turn * size;
                Render::Instance& instance = world.instances.emplace_back();
                instance.mesh = mesh;
                instance.castsShadow = false;
                instance.fades = true;
                instance.isSolid = false;
                // Only plants whose material sways take the terrain's grass tint.
                if (sway > 0)
                    instance.color = data.wavingGrassTint;
                // Columns of a turn about the upright axis. Turn already contains the size, so all
                // three axes are scaled alike.
                instance.matrix = {
                    {turn.x, 0, -turn.y, 0},
                    {0, size, 0, 0},
                    {turn.y, 0, turn.x, 0},
                    Vector4(place + tuft.position, 1)};
                drawing.Lean(instance.matrix, sway);
            }
        }
}

void GroundCover::Grow(std::size_t plant, int column, int row, const TerrainData& data, Field& field) const
{
    const Plant& kind = _plants[plant];
    field.isGrown = true;
    // The seed depends only on the field and the plant, so a field that was emptied grows back
    // with the same tufts. Seeds stay distinct up to 256 columns and 16 plants.
    Random random(static_cast<std::uint64_t>(row) * 4096 + static_cast<std::uint64_t>(column) * 16 + plant);
    const Vector3 origin = GetTransform().Position();
    // Picks out the gaps whose middle is less than a field's side away from this field's middle
    // along x and z, so that each tuft is tested against a few only.
    std::vector<Ref<GroundCoverGap>> near;
    std::ranges::copy_if(
        gaps, std::back_inserter(near),
        [&](const Ref<GroundCoverGap>& gap)
        {
            const Vector3 away =
                gap->GetTransform().Position() - origin -
                Vector3((static_cast<float>(column) + 0.5f), 0, (static_cast<float>(row) + 0.5f)) * fieldSize;
            return std::max(std::abs(away.x), std::abs(away.z)) < fieldSize;
        });
    // The random part makes up for the lost fraction: a density of 0.01 gives 1.44 tufts per
    // field, so mostly one and sometimes two.
    const int count = static_cast<int>(kind.density * fieldSize * fieldSize + random.Value());
    for (int i = 0; i < count; ++i)
    {
        const float x = (static_cast<float>(column) + random.Value()) * fieldSize,
                    z = (static_cast<float>(row) + random.Value()) * fieldSize;
        const float angle = random.Range(0.0f, 2 * Math::Pi), size = random.Range(kind.minSize, kind.maxSize);
        // All random numbers of a tuft are drawn before the first test. Otherwise a tuft that is
        // turned down would shift all those after it.
        const float chance = random.Value();
        if (x >= data.size.x || z >= data.size.z)
            continue;
        const Vector3 place(x, data.HeightAt(x, z), z);
        if (kind.minSlope > 0 && SlopeAt(data, x, z) < kind.minSlope)
            continue;
        // Sums the shares of the wanted surfaces at this spot. Without any surface set, nothing
        // grows.
        float likes = 0;
        for (const int surface : kind.surfaces)
            likes += data.SurfaceAt(x, z, surface);
        // Moves the noise for each plant, so that different kinds don't share their patches.
        const float shift = static_cast<float>(plant) * 7.3f;
        const float patch = Math::InverseLerp(0.45f, 0.65f, Math::PerlinNoise(x / 7 + shift, z / 7 - shift + 64));
        // With likes 0.5, patch 0.5 and patches 1, a quarter of the tufts remain; with patches 0
        // it would be half. Where the surface fades out, tufts are also smaller: likes 0.5 gives
        // 0.85 of the size.
        if (chance < likes * Math::Lerp(1, patch, kind.patches) &&
            std::ranges::none_of(near, [&](const auto& gap) { return gap->Holds(origin + place); }))
            field.tufts.push_back({place, {std::cos(angle), std::sin(angle)}, size * (0.7f + 0.3f * likes)});
    }
}

void GroundCover::Plant::Describe(Fields& fields)
{
    fields("mesh", mesh);
    fields("material", material);
    fields("surfaces", surfaces);
    fields("density", density);
    fields("distance", distance);
    fields("minSize", minSize);
    fields("maxSize", maxSize);
    fields("patches", patches);
    fields("minSlope", minSlope);
}

void GroundCover::Describe(Fields& fields)
{
    fields("plants", _plants);
    // What has grown came from the old settings. Show makes room for the new plants.
    if (fields.IsReading())
        _fields.clear();
}

void GroundCoverGap::OnEnable()
{
    gaps.emplace_back(this);
    // Must be set before Tell, which reads the place from it.
    _toldPlace = GetTransform().LocalToWorld();
    Tell();
}

void GroundCoverGap::OnDisable()
{
    std::erase(gaps, Ref<GroundCoverGap>(this));
    Tell();
}

void GroundCoverGap::Update()
{
    const Matrix4& place = GetTransform().LocalToWorld();
    if (place == _toldPlace)
        return;
    // Told twice: at the old place, so that plants return there, and at the new one, so that they
    // vanish.
    Tell();
    _toldPlace = place;
    Tell();
}

void GroundCoverGap::Tell() const
{
    // Half the diagonal reaches the corners however the gap is turned: 2.5 m for a size of 3 by 4.
    for (const Ref<GroundCover>& cover : covers)
        cover->Regrow(Vector3(_toldPlace[3]), glm::length(_size) / 2);
}

bool GroundCoverGap::Holds(const Vector3& place) const
{
    // Compared in the gap's own space, so the rectangle turns with it. Height doesn't count:
    // ground far below the floor stays bare too.
    const Vector3 away = GetTransform().InverseTransformPoint(place);
    return std::abs(away.x) < _size.x / 2 && std::abs(away.z) < _size.y / 2;
}
