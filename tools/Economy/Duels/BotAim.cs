namespace Kelthorn.Tools.Economy.Duels;

/// <summary>Aims like the game's bots. Their errors become smaller after each miss, and large again after a hit.</summary>
internal sealed class BotAim : IAim
{
    /// <summary>Number of rows in <see cref="BotSkill.Errors"/> that a bot falls back while ice or a shock spoils the aim.</summary>
    private const int RowsLostWhenHindered = 4;

    /// <summary>Typical distance between the archers, in world units.</summary>
    private const float Distance = 22.5f;

    private readonly BotSkill skill;

    /// <summary>Current row of <see cref="BotSkill.Errors"/>. Later rows have smaller errors.</summary>
    private int row;

    /// <summary>Row to which the bot usually returns after a hit.</summary>
    private int firstRow;

    /// <summary>Number of turns until the bot aims at the head on purpose.</summary>
    private int turnsToHead;

    /// <summary>Height at which the last shot was aimed, or null before the first shot.</summary>
    private float? lastTarget;
    private bool wasHit;

    public BotAim(BotSkill skill, Random chance)
    {
        this.skill = skill;
        turnsToHead = TurnsToHead(chance);
    }

    public (float Target, float Error) Next(Random chance, bool isHindered)
    {
        float target = Choose(chance);
        lastTarget = target;

        int at = Math.Clamp(isHindered ? row - RowsLostWhenHindered : row, 0, BotSkill.Rows - 1);
        var (from, to) = skill.Errors[at];
        float error = (from + (to - from) * chance.NextSingle()) / 100 * (chance.Next(2) == 0 ? 1 : -1);

        float aim = 0.5f + Flight.Angle(Distance, target) / 180;
        if (aim + error is < BotSkill.LeastAim or > BotSkill.MostAim) error = -error;
        return (target, (Math.Clamp(aim + error, BotSkill.LeastAim, BotSkill.MostAim) - aim) * 180);
    }

    /// <summary>Returns the height at which the next shot is aimed.</summary>
    private float Choose(Random chance)
    {
        if (skill.HeadForced && turnsToHead-- <= 0 && !wasHit)
        {
            turnsToHead = TurnsToHead(chance);
            return Flight.Head;
        }

        if (lastTarget is { } same && wasHit && chance.NextSingle() < skill.SamePart) return same;

        float draw = chance.NextSingle();
        if (draw < skill.Parts.Legs) return Flight.Legs;
        return draw < skill.Parts.Legs + skill.Parts.Body ? Flight.Body : Flight.Head;
    }

    /// <summary>Returns a random number of turns until the bot aims at the head on purpose.</summary>
    private int TurnsToHead(Random chance) => chance.Next(skill.HeadEvery.First, skill.HeadEvery.Second + 1);

    public void Learn(bool isHit, Random chance)
    {
        if (isHit)
        {
            var (from, to) = skill.Improves[Math.Min(firstRow, 1)];
            if (chance.NextSingle() < from + (to - from) * chance.NextSingle()) firstRow++;
            row = chance.NextSingle() < skill.AnyRow ? chance.Next(firstRow, BotSkill.Rows) : firstRow;
        }
        else row++;
        row = Math.Min(row, BotSkill.Rows - 1);
        wasHit = isHit;
    }
}
