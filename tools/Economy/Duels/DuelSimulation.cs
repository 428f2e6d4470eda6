namespace Kelthorn.Tools.Economy.Duels;

/// <summary>Simplified duel simulation. What an arrow hits depends only on its height when it reaches the opponent.</summary>
internal static class DuelSimulation
{
    /// <summary>Maximum number of turns, after which the archer with more health wins.</summary>
    private const int MaxTurns = 200;

    /// <summary>Simulates a duel. A random archer takes the first turn.</summary>
    /// <returns>Whether <paramref name="first"/> has won, and the total number of turns taken by both archers.</returns>
    public static (bool Won, int Turns) Fight(Fighter first, Fighter second, Random random)
    {
        Fighter shooter = random.Next(2) == 0 ? first : second;
        for (int turn = 1; turn < MaxTurns; turn++)
        {
            Fighter target = shooter == first ? second : first;
            Shoot(shooter, target, random);
            if (target.Health <= 0) return (shooter == first, turn);
            if (shooter.Health <= 0) return (target == first, turn);
            shooter = target;
        }
        return (first.Health > second.Health, MaxTurns);
    }

    private static void Shoot(Fighter shooter, Fighter target, Random random)
    {
        ArrowStack stack = ChooseArrow(shooter, random);
        stack.RemoveOne();

        bool isHindered = shooter.HinderedTurns-- > 0;
        var (aimedAt, error) = shooter.Aim.AimNextShot(random, isHindered);
        float distance = 20 + 5 * random.NextSingle();
        var (height, drop) = ArrowFlight.GetArrival(distance, aimedAt, error);

        float healthBefore = target.Health;
        var landing = new ArrowImpact(stack, shooter, target, height, drop, random);
        bool isHit = landing.Apply();
        float damage = healthBefore - target.Health;

        ArrowheadType head = stack.Kind.Head;
        shooter.Shots++;
        shooter.ShotsByArrow[head] = shooter.ShotsByArrow.GetValueOrDefault(head) + 1;
        shooter.DamageByArrow[head] = shooter.DamageByArrow.GetValueOrDefault(head) + damage;
        if (damage > 0 && landing.BodyPart == BodyPart.Head) shooter.HeadShots++;
        if (isHit) shooter.Hits++;
        shooter.Aim.OnShot(isHit, random);
    }

    /// <summary>
    /// Picks an arrow that the shooter needs for a quest, if there is one. Otherwise picks a special arrow, or a plain one if no special
    /// arrows are left.
    /// </summary>
    private static ArrowStack ChooseArrow(Fighter shooter, Random random)
    {
        ArrowStack[] left = [.. shooter.Arrows.Where(a => !a.IsEmpty)];
        ArrowStack[] wanted = [.. left.Where(a => shooter.QuestArrows.Contains(a.Kind.Head))];
        if (wanted.Length > 0) return wanted[random.Next(wanted.Length)];

        ArrowStack[] special = [.. left.Where(a => a.Kind.Head != ArrowheadType.Empty)];
        return special.Length > 0 ? special[random.Next(special.Length)] : left.First(a => a.Kind.Head == ArrowheadType.Empty);
    }
}
