using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Keeps track of the "actors" that a turn has to wait for, such as flying arrows, archers' actions, splinters and flames. The next turn
/// begins when there are none left. Every actor must be removed again, even if it is interrupted or destroyed.
/// </summary>
public sealed class ActorsCounter : MonoSingleton<ActorsCounter>, IArcheryGameplayLogger
{
    private readonly List<object> actors = [];

    /// <summary>Actors that <see cref="ResetCount"/> has removed while they were still active.</summary>
    private readonly HashSet<object> discardedActors = [];

    public int Count => actors.Count;

    /// <summary>Names of the current actors, for error messages.</summary>
    public string Names => string.Join(", ", actors.Select(NameOf));

    /// <summary>
    /// Whether an actor may still deal damage. Actors that <see cref="ResetCount"/> has removed may not, because the opponent's client
    /// has already reported all damage.
    /// </summary>
    public static bool MayDealDamage(object actor) => !Exists || !I.discardedActors.Contains(actor);

    /// <summary>Adds an actor that the next turn has to wait for.</summary>
    /// <param name="actor">
    /// An object that will be removed later. If it is a component and is destroyed before that, an error is logged.
    /// </param>
    public void Add(object actor)
    {
        discardedActors.Remove(actor);                      // pooled objects can be added again
        actors.Add(actor);
    }

    /// <summary>Removes an actor. Logs an error if it was never added or has already been removed.</summary>
    public void Remove(object actor) => TryRemove(actor);

    /// <summary>
    /// Removes an actor if it is still there. Unlike <see cref="Remove(object)"/>, this can safely be called at any time, even after the
    /// counter has been destroyed.
    /// </summary>
    public static void RemoveIfPresent(object actor)
    {
        if (Exists) I.actors.Remove(actor);
    }

    /// <summary>Removes an actor, but keeps the turn waiting a little longer, for example to let players see the actor's effect.</summary>
    /// <param name="actor">An actor that was added earlier.</param>
    /// <param name="delay">How much longer the turn waits, in seconds of game time.</param>
    public void Remove(object actor, float delay)
    {
        if (!TryRemove(actor) || delay <= 0) return;

        var removal = new DelayedRemoval(NameOf(actor));
        Add(removal);
        RunDelayed(delay, () => Remove(removal));
    }

    /// <summary>Removes all actors, because the opponent's client has already completed the turn.</summary>
    public void ResetCount()
    {
        discardedActors.UnionWith(actors);
        actors.Clear();
    }

    protected override void OnLateFrame()
    {
        for (int i = actors.Count - 1; i >= 0; i--)
        {
            if (actors[i] is not EngineObject { IsDestroyed: true } gone) continue;
            actors.RemoveAt(i);
            this.LogArcheryGameplayError($"{gone.GetType().Name} was destroyed without being removed from ActorsCounter.");
        }
    }

    protected override void Dispose() { }

    /// <summary>Removes an actor. Logs an error if it is unknown.</summary>
    /// <returns>Whether the turn was still waiting for the actor.</returns>
    private bool TryRemove(object actor)
    {
        if (actors.Remove(actor)) return true;
        if (!discardedActors.Remove(actor))
            this.LogArcheryGameplayError("Decreasing ActorsCounter below 0. This should not happen!");
        return false;
    }

    private static string NameOf(object actor) => actor is DelayedRemoval removal ? $"{removal.Actor} (delayed removal)" : actor.GetType().Name;

    /// <summary>Placeholder that keeps the turn waiting for a while after its actor has been removed.</summary>
    /// <param name="actor">Name of the actor.</param>
    private sealed class DelayedRemoval(string actor)
    {
        public string Actor => actor;
    }
}
