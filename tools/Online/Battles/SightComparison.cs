namespace Kelthorn.Tools.Online;

/// <summary>Finds what only one of the two players in a duel saw or heard.</summary>
internal static class SightComparison
{
    /// <summary>Maximum time between the same sight in both games, in seconds.</summary>
    private const float MaxDelay = 1;

    /// <summary>Maximum distance between the same sight in both games along each axis, in world units.</summary>
    private const float MaxDistance = 2;

    /// <summary>
    /// How long a turn takes to get in sync, in seconds. While a game waits for the opponent's turn, its turn timer stands still, but the
    /// shooter already takes an arrow. Obstacles that have moved on in the meantime then drift back to their places.
    /// </summary>
    private const float SyncTime = 1;

    /// <summary>Same as <see cref="MaxDelay"/>, but for sights during the <see cref="SyncTime"/>.</summary>
    private const float MaxSyncDelay = 3;

    /// <summary>How long something has to be visible to count, in seconds. Players don't notice shorter differences.</summary>
    private const float MinDuration = 0.3f;

    /// <summary>
    /// Minimum gap between two sights that shows that a game has skipped a part of the turn, in seconds. This happens if it only learns
    /// about the turn after an interruption.
    /// </summary>
    private const float MinGap = 0.6f;

    /// <summary>Returns what one player saw or heard since the first turn, but not the other.</summary>
    /// <param name="own">Sights of the first player, in order.</param>
    /// <param name="others">Sights of the other player, in order.</param>
    public static IEnumerable<Sight> FindMissing(IReadOnlyList<Sight> own, IReadOnlyList<Sight> others)
    {
        if (own.Count == 0 || others.Count == 0) return [];

        var turnStarts = GetTurnStarts(own.Concat(others));
        float[] otherTimes = [.. others.Select(GetTime)];
        var candidates = others.GroupBy(static sight => (sight.What, sight.State)).ToDictionary(static group => group.Key, static group => group.ToList());

        return own
            .Where(sight => sight.Turn > 0 && !IsSkipped(GetTime(sight)) && !TakeMatch(sight))
            .GroupBy(static sight => (sight.Turn, sight.What, sight.State))
            .Where(static group => group.First().IsSound || group.Last().Time - group.First().Time > MinDuration)
            .Select(static group => group.First());

        float GetTime(Sight sight) => turnStarts[sight.Turn] + sight.Time;

        // Whether the other game has skipped this time, or had already ended.
        bool IsSkipped(float time)
        {
            int next = Array.BinarySearch(otherTimes, time);
            if (next < 0) next = ~next;
            return next == otherTimes.Length || (next > 0 && otherTimes[next] - otherTimes[next - 1] > MinGap);
        }

        // Each sound only matches once, because players notice if they hear a sound twice.
        bool TakeMatch(Sight sight)
        {
            if (!candidates.TryGetValue((sight.What, sight.State), out var list)) return false;
            int match = list.FindIndex(other => IsSame(sight, other, Math.Abs(GetTime(sight) - GetTime(other))));
            if (match >= 0 && sight.IsSound) list.RemoveAt(match);
            return match >= 0;
        }
    }

    private static bool IsSame(Sight one, Sight other, float delay)
    {
        if (Math.Min(one.Time, other.Time) < SyncTime) return delay < MaxSyncDelay;
        return delay < MaxDelay && MathF.Abs(one.X - other.X) < MaxDistance && MathF.Abs(one.Y - other.Y) < MaxDistance;
    }

    /// <summary>
    /// Returns when each turn starts on a common time scale, in seconds. A turn can end slightly later in one of the games, so the longer
    /// version counts.
    /// </summary>
    private static Dictionary<int, float> GetTurnStarts(IEnumerable<Sight> sights)
    {
        var starts = new Dictionary<int, float>();
        float start = 0;
        foreach (var turn in sights.GroupBy(static sight => sight.Turn).OrderBy(static turn => turn.Key))
        {
            starts[turn.Key] = start;
            start += turn.Max(static sight => sight.Time);
        }
        return starts;
    }
}
