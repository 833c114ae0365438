// The models, pictures and effects that belong to a record. content/README.md describes them. Each is null if the
// content lacks it.
#pragma once

#include "engine/core/assets/templates.h"
#include "engine/graphics/texture.h"
#include "ui/unit_model.h"

namespace CoreObjects {
class Buff;
}

namespace Cast {

// By the serial of a Unit, which is a card's CallID.
Asset<Template> Model(std::int64_t unit);
Asset<Picture> Face(std::int64_t unit);

// By the serial of a Card: in its rarity's frame, and the figure alone.
Asset<Picture> Portrait(std::int64_t card);
Asset<Picture> Figure(std::int64_t card);

// By a model's UnitModel::Element.
Asset<Template> Projectile(Element element);
Asset<Template> MuzzleEffect(Element element);
Asset<Template> HitEffect(Element element);
Asset<Template> AreaEffect(Element element);

// Loops at the carrier's feet. Null for a buff without visuals, such as a passive ability.
Asset<Template> BuffEffect(const CoreObjects::Buff& buff);

} // namespace Cast
