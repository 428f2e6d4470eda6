namespace Kelthorn.Tools.Economy.Duels;

/// <summary>A duel in a second dimension only: the height at which an arrow passes decides what it does.</summary>
internal static class Duel
{
    private const int MostTurns = 200;

    /// <returns>Whether the first one won, and the turns of both together.</returns>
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
        var (aimedAt, error) = shooter.Aim.Next(chance, shooter.Hindered-- > 0);
        var (height, drop) = Flight.Pass(20 + 5 * chance.NextSingle(), aimedAt, error);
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

    /// <summary>What his quests ask for, then special arrows as long as there are any.</summary>
    private static Stack Choose(Fighter shooter, Random chance)
    {
        Stack[] left = [.. shooter.Arrows.Where(a => !a.IsEmpty)], wanted = [.. left.Where(a => shooter.Wanted.Contains(a.Kind.Head))];
        if (wanted.Length > 0) return wanted[chance.Next(wanted.Length)];
        Stack[] special = [.. left.Where(a => a.Kind.Head != ArrowheadType.Empty)];
        return special.Length > 0 ? special[chance.Next(special.Length)] : left.First(a => a.Kind.Head == ArrowheadType.Empty);
    }
}
