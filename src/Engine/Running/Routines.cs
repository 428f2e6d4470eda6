using System.Collections;

namespace Kelthorn.Engine;

/// <summary>All routines of a stage. They run in the order in which they were started.</summary>
internal sealed class Routines
{
    private readonly List<Routine> all = [];
    private readonly Dictionary<Component, List<Routine>> byOwner = [];

    public Routine Start(Component owner, IEnumerator steps)
    {
        var routine = new Routine(owner, steps);
        all.Add(routine);
        if (!byOwner.TryGetValue(owner, out var own)) byOwner[owner] = own = [];
        own.Add(routine);
        routine.Step();
        return routine;
    }

    /// <summary>Continues the routines that wait for a certain point in the frame.</summary>
    public void Run(RoutinePhase phase)
    {
        // Routines may start or end during the loop. New ones are added at the end of the list and don't run yet.
        int count = all.Count;
        for (int i = 0; i < count; i++)
        {
            if (all[i].IsRunning && all[i].Phase == phase) all[i].Continue();
        }
        all.RemoveAll(r => !r.IsRunning);
    }

    public void StopAll(Component owner)
    {
        if (!byOwner.Remove(owner, out var own)) return;
        foreach (var routine in own.ToArray()) routine.Stop();
    }

    public void Forget(Routine routine)
    {
        if (!byOwner.TryGetValue(routine.Owner, out var own)) return;
        own.Remove(routine);
        if (own.Count == 0) byOwner.Remove(routine.Owner);
    }
}
