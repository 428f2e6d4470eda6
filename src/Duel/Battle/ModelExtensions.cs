using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;

namespace Kelthorn.Battle;

/// <summary>Extends types from the Model project with members that need access to the current duel.</summary>
public static class ModelExtensions
{
    extension(GlobalValues)
    {
        /// <summary>
        /// Network timeout after which a player counts as disconnected, in seconds. Shorter until the battle has started.
        /// </summary>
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
        /// Returns the object that takes the damage when a collider is hit, or null if there is none. Returns a stand-in that takes no
        /// damage if this isn't the authoritative client, or while a turn is about to start.
        /// </summary>
        public static IDamageReceiver? GetDamageTarget(Collider collider)
        {
            if (RoundController.I.AllowsGameEvents) return collider.Get<IDamageReceiver>();
            return collider.Get<DamageReceiver>() is { } real ? new FakeDamageReceiver(real.Surface) : null;
        }

        /// <summary>
        /// Returns the object that takes the damage of a raycast hit, or null if there is none. Returns a stand-in that takes no damage
        /// while this client isn't allowed to deal any.
        /// </summary>
        public static IDamageReceiver? GetDamageTarget(Hit hit) => GameUtils.GetDamageTarget(hit.Collider!);
    }
}
