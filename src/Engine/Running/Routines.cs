using System.Collections;

namespace Kelthorn.Engine;

/// <summary>The running coroutines of a stage, in the order in which they were started.</summary>
internal sealed class Routines
{
    private readonly List<Routine> routines = [];
    private readonly Dictionary<Component, List<Routine>> byOwner = [];

    public Routine Start(Component owner, IEnumerator steps)
    {
        var routine = new Routine(owner, steps);
        routines.Add(routine);
        if (!byOwner.TryGetValue(owner, out var ownRoutines)) byOwner[owner] = ownRoutines = [];
        ownRoutines.Add(routine);
        routine.RunToNextWait();
        return routine;
    }

    /// <summary>Continues the routines that are waiting for the given point in the frame.</summary>
    public void Run(RoutinePhase phase)
    {
        // Routines may start or end during the loop. New ones are added at the end of the list and don't run yet.
        int count = routines.Count;
        for (int i = 0; i < count; i++)
        {
            if (routines[i].IsRunning && routines[i].Phase == phase) routines[i].Continue();
        }
        routines.RemoveAll(r => !r.IsRunning);
    }

    public void StopAll(Component owner)
    {
        if (!byOwner.Remove(owner, out var ownRoutines)) return;
        foreach (var routine in ownRoutines.ToArray()) routine.Stop();
    }

    public void RemoveFromOwner(Routine routine)
    {
        if (!byOwner.TryGetValue(routine.Owner, out var ownRoutines)) return;
        ownRoutines.Remove(routine);
        if (ownRoutines.Count == 0) byOwner.Remove(routine.Owner);
    }
}
