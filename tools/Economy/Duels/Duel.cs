namespace Kelthorn.Tools.Economy.Duels;

/// <summary>Simplified simulation of a duel. What an arrow hits only depends on its height when it reaches the opponent.</summary>
internal static class Duel
{
    /// <summary>Maximum number of turns. The archer with more health then wins.</summary>
    private const int MostTurns = 200;

    /// <summary>Simulates a duel. Either archer can have the first turn.</summary>
    /// <returns>Whether the first archer has won, and the total number of turns of both archers.</returns>
    public static (bool Won, int Turns) Fight(Fighter first, Fighter second, Random chance)
    {
        Fighter shooter = chance.Next(2) == 0 ? first : second;
        for (int turn = 1; turn < MostTurns; turn++)
        {
            Fighter target = shooter == first ? second : first;
            Shoot(shooter, target, chance);
            if (target.Health <= 0) return (shooter == first, turn);
            if (shooter.Health <= 0) return (target == first, turn);
            shooter = target;
        }
        return (first.Health > second.Health, MostTurns);
    }

    private static void Shoot(Fighter shooter, Fighter target, Random chance)
    {
        Stack stack = Choose(shooter, chance);
        stack.Take();

        bool isHindered = shooter.Hindered-- > 0;
        var (aimedAt, error) = shooter.Aim.Next(chance, isHindered);
        float distance = 20 + 5 * chance.NextSingle();
        var (height, drop) = Flight.Pass(distance, aimedAt, error);

        float before = target.Health;
        var landing = new Landing(stack, shooter, target, height, drop, chance);
        bool isHit = landing.Strike();
        float dealt = before - target.Health;

        ArrowheadType head = stack.Kind.Head;
        shooter.Shots++;
        shooter.Loosed[head] = shooter.Loosed.GetValueOrDefault(head) + 1;
        shooter.Dealt[head] = shooter.Dealt.GetValueOrDefault(head) + dealt;
        if (dealt > 0 && landing.Part == BodyPart.Head) shooter.HeadShots++;
        if (isHit) shooter.Hits++;
        shooter.Aim.Learn(isHit, chance);
    }

    /// <summary>
    /// Returns an arrow that the shooter needs for a quest. If there is none, returns a special arrow, or a plain one if no special arrows
    /// are left.
    /// </summary>
    private static Stack Choose(Fighter shooter, Random chance)
    {
        Stack[] left = [.. shooter.Arrows.Where(a => !a.IsEmpty)];
        Stack[] wanted = [.. left.Where(a => shooter.Wanted.Contains(a.Kind.Head))];
        if (wanted.Length > 0) return wanted[chance.Next(wanted.Length)];

        Stack[] special = [.. left.Where(a => a.Kind.Head != ArrowheadType.Empty)];
        return special.Length > 0 ? special[chance.Next(special.Length)] : left.First(a => a.Kind.Head == ArrowheadType.Empty);
    }
}
