using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// What a shot has set off and is still going on: arrows, actions of archers, splinters, flames. The turn passes when nothing is left, so whoever adds
/// himself has to remove himself on every way out, also when he is interrupted or destroyed.
/// </summary>
public sealed class ActorsCounter : MonoSingleton<ActorsCounter>, IArcheryGameplayLogger
{
    private readonly List<object> actors = [];
    private readonly HashSet<object> forgotten = [];

    public int Count => actors.Count;

    /// <summary>Those who still run, for messages.</summary>
    public string Names => string.Join(", ", actors.Select(NameOf));

    /// <summary>False if the other player's game has gone on without him: there he has long done what he does, and told it. Who is late asks before he does harm.</summary>
    public static bool Counts(object actor) => !Exists || !I.forgotten.Contains(actor);

    /// <param name="actor">Who removes himself later. If it is a component, it is reported when it goes without having done so.</param>
    public void Add(object actor)
    {
        forgotten.Remove(actor);                // he may come from a pool
        actors.Add(actor);
    }

    public void Remove(object actor) => TryRemove(actor);

    /// <summary>For every way out: it does no harm if the actor isn't counted any more, or if the counter has gone before him.</summary>
    public static void Leave(object actor)
    {
        if (Exists) I.actors.Remove(actor);
    }

    /// <summary>For an actor that goes at once, but whose effect the turn shall wait for.</summary>
    /// <param name="actor">Who has added himself.</param>
    /// <param name="delay">Seconds of game time.</param>
    public void Remove(object actor, float delay)
    {
        if (!TryRemove(actor) || delay <= 0) return;
        var rest = new Rest(NameOf(actor));
        Add(rest);
        RunDelayed(delay, () => Remove(rest));
    }

    /// <summary>Forgets all: the state of the other player's game holds.</summary>
    public void ResetCount()
    {
        forgotten.UnionWith(actors);
        actors.Clear();
    }

    protected override void OnLateFrame()
    {
        for (int i = actors.Count - 1; i >= 0; i--)
        {
            if (actors[i] is not EngineObject { IsDestroyed: true } gone) continue;
            actors.RemoveAt(i);
            this.LogArcheryGameplayError($"{gone.GetType().Name} is gone and has left its count in the ActorsCounter.");
        }
    }

    protected override void Dispose() { }

    /// <returns>False for one that nobody has waited for any more.</returns>
    private bool TryRemove(object actor)
    {
        if (actors.Remove(actor)) return true;
        if (!forgotten.Remove(actor)) this.LogArcheryGameplayError("Decreasing ActorsCounter below 0. This should not happen!");
        return false;
    }

    private static string NameOf(object actor) => actor is Rest rest ? $"rest of {rest.Actor}" : actor.GetType().Name;

    private sealed class Rest(string actor)
    {
        public string Actor => actor;
    }
}
