/*
 * Fills a grid around the origin with randomly scaled and tilted trees, leaving out each point
 * with a chance of one half.
 */
#include "engine/Application.h"
#include "engine/math/Random.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/Template.h"

// Plants a forest for measurements: half the points of a grid in which every second row is shifted.
class ForestMaker : public Component
{
public:
    void Start() override
    {
        if (!m_treePrefab)
            return;
        const auto amount = static_cast<float>(m_amount);
        m_ground->GetTransform().SetLocalScale({amount * 10, 1, amount * 5 * rowDistance});
        Random& random = Application::Current().GetRandom();
        // Both ends count: an amount of 10 runs from -5 to 5, which makes 11 by 11, or 121 points,
        // and about 60 trees. An odd amount such as 5 is rounded down to -2 to 2.
        for (int i = -m_amount / 2; i <= m_amount / 2; ++i)
            for (int j = -m_amount / 2; j <= m_amount / 2; ++j)
                if (random.Value() <= 0.5f)
                    Plant(i, j, random);
    }
    void Describe(Fields& fields) override
    {
        fields("m_treePrefab", m_treePrefab);
        fields("m_amount", m_amount);
        fields("m_ground", m_ground);
        fields("m_radiusDistance", m_radiusDistance);
    }

private:
    static constexpr float rowDistance = 1.866f;

    void Plant(int i, int j, Random& random) const
    {
        // Comparing with 0 also catches negative odd rows, because -3 % 2 is -1 in C++.
        const float column = static_cast<float>(i) + (j % 2 != 0 ? 0.5f : 0);
        Transform& tree = Instantiate(m_treePrefab).GetTransform();
        tree.SetPosition({m_radiusDistance * 2 * column, 0, static_cast<float>(j) * rowDistance * m_radiusDistance});
        tree.SetLocalScale(Vector3(random.Range(1.0f, 1.5f)));
        tree.SetEulerAngles({random.Range(-10.f, 10.f), random.Range(-180.f, 180.f), random.Range(-10.f, 10.f)});
    }

    Ref<GameObject> m_treePrefab;
    int m_amount = 0;
    Ref<GameObject> m_ground;
    float m_radiusDistance = 1;
};
REGISTER_TYPE(ForestMaker)
