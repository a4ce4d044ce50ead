#pragma once
#include "engine/ui/Text.h"
#include "puzzle/config/ZarnScoringConfig.h"
#include "ui/scene/SceneObjectPool.h"

namespace zarn {

class ScoreSpritePool;

// The small number that rises from where points were won on the grid.
class ScoreSprite : public engine::Component {
public:
    // Nothing changes when it shows that score already.
    void SetScore(int score, const ScoreSpriteStyle& style);

    // Where it goes back by itself when its time is over.
    ScoreSpritePool* GetPool() const { return m_pool; }
    void SetPool(ScoreSpritePool* pool) { m_pool = pool; }

private:
    void OnUpdate() override;

    engine::Ref<engine::Text> m_text;
    BOOST_DESCRIBE_CLASS(ScoreSprite, (Component), (), (), (m_text))

    int m_internalValue = 0;
    float m_timeAlive = 0;
    ScoreSpritePool* m_pool = nullptr;
};

class ScoreSpritePool : public SceneObjectPool<ScoreSprite> {
public:
    using SceneObjectPool::SceneObjectPool;
};

}
