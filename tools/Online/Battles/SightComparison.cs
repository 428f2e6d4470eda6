namespace Kelthorn.Tools.Online;

/// <summary>Finds what only one of the two players in a duel saw or heard.</summary>
internal static class SightComparison
{
    /// <summary>
    /// Maximum time between the same sight in both games, in seconds. For this long before the end of the duel, and before and after a gap
    /// in one of the games, nothing is compared.
    /// </summary>
    private const float MaxDelay = 1;

    /// <summary>Maximum distance between the same sight in both games along each axis, in world units.</summary>
    private const float MaxDistance = 2;

    /// <summary>
    /// How quickly the <see cref="MaxDistance"/> of an object shrinks with the time between the two sights, in world units per second. Most
    /// obstacles are slower. Otherwise, an obstacle in the wrong place would match itself in the other game a moment earlier or later.
    /// </summary>
    private const float MaxSpeed = 4;

    /// <summary>
    /// How long a turn takes to get in sync, in seconds. While a game waits for the opponent's turn, its turn timer stands still, but the
    /// shooter already takes an arrow. Obstacles that have moved on in the meantime then drift back to their places.
    /// </summary>
    private const float SyncTime = 1.5f;

    /// <summary>Same as <see cref="MaxDelay"/>, but for sights during the <see cref="SyncTime"/>, whose place doesn't matter.</summary>
    private const float MaxSyncDelay = 3;

    /// <summary>How long something has to be visible to count, in seconds. Players don't notice shorter differences.</summary>
    private const float MinDuration = 0.3f;

    /// <summary>
    /// Minimum time between two identical sounds that both players hear as two, in seconds. <see cref="Spectator"/> writes down only the
    /// first of two closer ones, but at the limit, this can differ between the games.
    /// </summary>
    private const float MinSoundInterval = 0.4f;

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
        float[] ownTimes = [.. own.Select(GetTime)], otherTimes = [.. others.Select(GetTime)];
        float end = Math.Min(ownTimes[^1], otherTimes[^1]);
        (float Start, float End)[] gaps = [.. FindGaps(ownTimes), .. FindGaps(otherTimes), (end, float.PositiveInfinity)];
        var candidates = others.ToLookup(static sight => (sight.What, sight.State));
        var matchedSounds = new HashSet<Sight>(ReferenceEqualityComparer.Instance);

        return own
            .Where(sight => sight.Turn > 0 && !IsNearGap(GetTime(sight)) && !HasMatch(sight) && !IsRepetition(sight))
            .GroupBy(static sight => (sight.Turn, sight.What, sight.State))
            .Where(static group => group.First().IsSound || group.Last().Time - group.First().Time > MinDuration)
            .Select(static group => group.First());

        float GetTime(Sight sight) => turnStarts[sight.Turn] + sight.Time;

        bool IsNearGap(float time) => Array.Exists(gaps, gap => time > gap.Start - MaxDelay && time < gap.End + MaxDelay);

        // Each sound only matches once, because players notice if they hear a sound twice.
        bool HasMatch(Sight sight)
        {
            var match = candidates[(sight.What, sight.State)].FirstOrDefault(other =>
                !matchedSounds.Contains(other) && IsSame(sight, other, MathF.Abs(GetTime(sight) - GetTime(other))));
            if (match is { IsSound: true }) matchedSounds.Add(match);
            return match is not null;
        }

        bool IsRepetition(Sight sight) =>
            sight.IsSound && own.Any(other => other.What == sight.What && GetTime(sight) - GetTime(other) is > 0 and < MinSoundInterval);
    }

    private static bool IsSame(Sight one, Sight other, float delay)
    {
        if (one.Time < SyncTime) return delay < MaxSyncDelay;
        if (delay > MaxDelay) return false;
        if (other.Time < SyncTime) return true;

        float maxDistance = one.IsSound ? MaxDistance : MathF.Max(0, MaxDistance - MaxSpeed * delay);
        return MathF.Abs(one.X - other.X) <= maxDistance && MathF.Abs(one.Y - other.Y) <= maxDistance;
    }

    /// <summary>Returns the periods that a game has skipped.</summary>
    private static IEnumerable<(float Start, float End)> FindGaps(float[] times) =>
        times.Zip(times.Skip(1)).Where(static gap => gap.Second - gap.First > MinGap);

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
