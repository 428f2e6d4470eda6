using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;

namespace Kelthorn.Battle;

/// <summary>Extension members for types of the Model project that need access to the current duel.</summary>
public static class ModelExtensions
{
    extension(GlobalValues)
    {
        /// <summary>Seconds without contact after which the opponent's game counts as disconnected.</summary>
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
        /// Returns the object that takes the damage of a hit on a collider, or null if there is none. While a turn is about to start, and
        /// in the game that only shows the opponent's turn, this is a stand-in that takes no damage.
        /// </summary>
        public static IDamageReceiver? GetDamageTarget(Collider collider)
        {
            if (RoundController.I.AllowsGameEvents) return collider.Get<IDamageReceiver>();
            return collider.Get<DamageReceiver>() is { } real ? new FakeDamageReceiver(real.Surface) : null;
        }

        /// <summary>Returns the object that takes the damage of a hit. See the overload for colliders.</summary>
        public static IDamageReceiver? GetDamageTarget(Hit hit) => GameUtils.GetDamageTarget(hit.Collider!);
    }
}
