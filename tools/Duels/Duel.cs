using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Tools.Duels;

/// <summary>A battle in which nobody at this machine takes part. It counts what happens.</summary>
internal sealed class Duel(IRoundController round, Duelist left, Duelist right, World world) : FightBeh(round)
{
    private readonly int[] shots = new int[2], hits = new int[2];
    private Side shooter;
    private float healthBefore;

    public override bool UsesTurnTimer => true;

    /// <summary>Nobody before the end.</summary>
    public Side? Winner { get; private set; }

    public bool IsOver => Winner is not null;

    public int Turns { get; private set; }

    public int ShotsOf(Side side) => shots[(int)side];

    /// <summary>Shots that have cost the rival health or shield.</summary>
    public int HitsOf(Side side) => hits[(int)side];

    public override void Run()
    {
        float distance = LevelPick.PickDistance();
        LevelController.I.BuildLevelFromRoundData(new(world, (int)distance, distance, Obstacle: 0, StrengthRange: 1000));
        TurnController.I.SetStrategy(InputModeType.Simple);
        Controllers = [[Create(left, Side.Left)], [Create(right, Side.Right)]];
        GetArchers();
        TurnController.I.TurnStarted += OnTurnStarted;
        TurnController.I.ArcherSwitched += _ => CountHit();
        PrepareRound(GlobalValues.DefaultWind, GlobalValues.DefaultGravity, FightState.Fighting);
        Round.Begin(isMaster: true);
        TurnController.I.BeginFirstTurn(new(Side.Left, 0));
        HitAnimationVariants.InitRolls();
    }

    public override void Finish(Archer? winner)
    {
        CountHit();
        Winner = winner?.Side;
    }

    private static ArcherController Create(Duelist duelist, Side side)
    {
        var place = new Location(side, 0);
        int gear = duelist.Gear;
        var data = OwnStartData.Build("duel", $"{side}") with { Loc = place, BowLevel = gear, ShieldLevel = gear, Heart = gear, Arrowheads = [.. FillQuiver(duelist)] };
        if (duelist.Bot is { } level)
            return ArcherFactory.CreateFromStartData(place, data, ArcherControllerKind.AI, new BotSetup(BotBehaviorType.Humanized, level, ReplacesPlayer: false));
        var archer = ArcherFactory.CreateAlone(ArcherFactory.Describe(place, data), ArcherControllerKind.AI);
        var marksman = archer.Body.Object.Add(new Marksman { Archer = archer });
        marksman.Setup(duelist.Error);
        return marksman;
    }

    private static IEnumerable<QuiverEntry> FillQuiver(Duelist duelist)
    {
        var quiver = ConfigProvider.GetQuiverParams(1);
        yield return new(ArrowheadType.Empty, duelist.Gear, Amount: -1);
        if (!duelist.HasSpecialArrows) yield break;
        var arrows = ConfigProvider.GetCloudArrowConfig().ArrowTypes.Where(static arrow => arrow.ArrowType != ArrowheadType.Empty).GroupBy(static arrow => (int)arrow.ArrowRarity);
        foreach (var same in arrows)
            foreach (var arrow in same.ToArray().TakeRandom(quiver.Slots[same.Key])) yield return new(arrow.ArrowType, duelist.Gear, quiver.Capacity[same.Key - 1]);
    }

    private void OnTurnStarted(Location place)
    {
        shooter = place.Side;
        Turns++;
        shots[(int)shooter]++;
        healthBefore = HealthOf(Archers[(int)shooter.Opposite()][0]);
    }

    private void CountHit()
    {
        if (healthBefore == 0) return;
        if (HealthOf(Archers[(int)shooter.Opposite()][0]) < healthBefore) hits[(int)shooter]++;
        healthBefore = 0;
    }

    private static float HealthOf(Archer archer) => archer.Health.Current + archer.ShieldHealth.Current;
}
