namespace Kelthorn.Tools.Economy.Duels;

/// <summary>Aims like the game's bots, which become more accurate after each miss and less accurate after a hit.</summary>
internal sealed class BotAim : IAim
{
    /// <summary>
    /// How many entries a bot goes back in <see cref="BotSkill.Errors"/> while ice or an electric shock affects it. Earlier entries have
    /// larger aiming errors.
    /// </summary>
    private const int RowsLostWhenHindered = 4;

    /// <summary>Typical distance between the archers, in world units.</summary>
    private const float TypicalDistance = 22.5f;

    private readonly BotSkill skill;

    /// <summary>Index of the current error range in <see cref="BotSkill.Errors"/>. Later ranges are smaller.</summary>
    private int row;

    /// <summary>Index of the error range in <see cref="BotSkill.Errors"/> that the bot usually returns to after a hit.</summary>
    private int firstRow;

    /// <summary>Number of turns until the bot deliberately aims for the head.</summary>
    private int turnsToHead;

    /// <summary>Height that the previous shot was aimed at, in world units. Null before the first shot.</summary>
    private float? lastTarget;
    private bool wasLastShotHit;

    public BotAim(BotSkill skill, Random random)
    {
        this.skill = skill;
        turnsToHead = PickTurnsToHead(random);
    }

    public (float Target, float Error) AimNextShot(Random random, bool isHindered)
    {
        float target = ChooseTarget(random);
        lastTarget = target;

        int errorRow = Math.Clamp(isHindered ? row - RowsLostWhenHindered : row, 0, BotSkill.ErrorRangeCount - 1);
        var (from, to) = skill.Errors[errorRow];
        float error = (from + (to - from) * random.NextSingle()) / 100 * (random.Next(2) == 0 ? 1 : -1);

        float aim = 0.5f + ArrowFlight.GetLaunchAngle(TypicalDistance, target) / 180;
        if (aim + error is < BotSkill.MinAim or > BotSkill.MaxAim) error = -error;
        return (target, (Math.Clamp(aim + error, BotSkill.MinAim, BotSkill.MaxAim) - aim) * 180);
    }

    /// <summary>Returns the height to aim the next shot at, in world units.</summary>
    private float ChooseTarget(Random random)
    {
        if (skill.HasDeliberateHeadshots && turnsToHead-- <= 0 && !wasLastShotHit)
        {
            turnsToHead = PickTurnsToHead(random);
            return ArrowFlight.HeadHeight;
        }

        if (lastTarget is { } same && wasLastShotHit && random.NextSingle() < skill.RepeatPartChance) return same;

        float draw = random.NextSingle();
        if (draw < skill.PartChances.Legs) return ArrowFlight.LegHeight;
        return draw < skill.PartChances.Legs + skill.PartChances.Body ? ArrowFlight.BodyHeight : ArrowFlight.HeadHeight;
    }

    /// <summary>Returns a random number of turns until the bot deliberately aims for the head.</summary>
    private int PickTurnsToHead(Random random) => random.Next(skill.HeadshotInterval.First, skill.HeadshotInterval.Second + 1);

    public void OnShot(bool isHit, Random random)
    {
        if (isHit)
        {
            var (from, to) = skill.ImprovementChances[Math.Min(firstRow, 1)];
            if (random.NextSingle() < from + (to - from) * random.NextSingle()) firstRow++;
            row = random.NextSingle() < skill.RandomRangeChance ? random.Next(firstRow, BotSkill.ErrorRangeCount) : firstRow;
        }
        else row++;
        row = Math.Min(row, BotSkill.ErrorRangeCount - 1);
        wasLastShotHit = isHit;
    }
}
