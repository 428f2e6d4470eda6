using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;

namespace Kelthorn.Battle;

/// <summary>Members of the model's types that need a duel. They are called like the types' own.</summary>
public static class ModelExtensions
{
    extension(GlobalValues)
    {
        /// <summary>How long one player's game waits for the other's before it counts as gone.</summary>
        public static float NetworkWaitTime =>
            RoundController.Exists && !RoundController.I.IsStarted ? GlobalValues.NetworkWaitBeforeStart : GlobalValues.NetworkWait;
    }

    extension(HitInfo)
    {
        public static HitInfo Create(Hit hit, Vector2 direction, float speed, IDamageReceiver receiver) =>
            new(hit.Point, hit.Normal, direction, speed, hit.GetLayer(), receiver.Surface);
    }

    extension(GameUtils)
    {
        /// <summary>
        /// What is hurt by a hit on this collider; nothing if it can't be hurt. While a turn is about to begin, and in the game that only shows what the other player's
        /// decides, it is something that takes the arrow in the same way and no damage.
        /// </summary>
        public static IDamageReceiver? GetDamageTarget(Collider collider)
        {
            if (RoundController.I.LetsThingsHappen) return collider.Get<IDamageReceiver>();
            return collider.Get<DamageReceiver>() is { } real ? new FakeDamageReceiver(real.Surface) : null;
        }

        /// <summary>Who takes the damage of a hit.</summary>
        public static IDamageReceiver? GetDamageTarget(Hit hit) => GameUtils.GetDamageTarget(hit.Collider!);
    }
}
