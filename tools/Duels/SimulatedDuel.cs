using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Tools.Duels;

/// <summary>Game mode for battles without human players. Records every turn.</summary>
internal sealed class SimulatedDuel(IRoundController round, Encounter encounter) : FightBeh(round)
{
    private readonly List<TurnRecord> turns = [];
    private Side shooter;

    /// <summary>Number of arrows the shooter had already shot when the turn started.</summary>
    private int shotsAtTurnStart;

    /// <summary>Health of the shooter's opponent when the turn started, including the shield. 0 if there is no turn to record.</summary>
    private float targetHealthAtTurnStart;

    public override bool UsesTurnTimer => true;

    /// <summary>Side of the winner, or null until the battle is over.</summary>
    public Side? Winner { get; private set; }

    public bool IsOver => Winner is not null;

    /// <summary>All turns recorded so far, in order.</summary>
    public IReadOnlyList<TurnRecord> Turns => turns;

    private Archer Shooter => Archers[(int)shooter][0];

    private Archer Target => Archers[(int)shooter.Opposite()][0];

    public override void Run()
    {
        SetRandomSeed(Side.Left, Rnd.Random(0, int.MaxValue));
        var (world, distance, layout) = encounter.Level;
        LevelController.I.BuildLevelWithObstacles(distance, layout, world, encounter.Level.MaxBirds);
        TurnController.I.SetStrategy(InputModeType.Simple);
        Controllers = [[CreateArcher(Side.Left)], [CreateArcher(Side.Right)]];
        GetArchers();

        TurnController.I.TurnStarted += OnTurnStarted;
        TurnController.I.ArcherSwitched += _ => RecordTurn();

        PrepareRound(encounter.IsFirstDuel ? FirstDuel.Wind : GlobalValues.DefaultWind, GlobalValues.DefaultGravity, FightState.Fighting);
        Round.Begin(isMaster: true);
        GameInputManager.SetEnabled(false);
        TurnController.I.BeginFirstTurn(new(Side.Left, 0));
    }

    public override void Finish(Archer? winner)
    {
        RecordTurn();
        Winner = winner?.Side;
    }

    private ArcherController CreateArcher(Side side)
    {
        var duelist = encounter[side];
        var location = new Location(side, 0);
        int gear = duelist.GearLevel;
        var data = OwnStartData.Build("duel", $"{side}") with
        {
            Loc = location,
            BowLevel = gear,
            ShieldLevel = gear,
            Heart = gear,
            Arrowheads = [new(ArrowheadType.Empty, gear, Amount: -1), .. duelist.Arrows],
        };

        var setup = ArcherFactory.CreateSetup(location, data);

        if (duelist.BotLevel is { } level)
        {
            if (encounter.IsFirstDuel) setup = FirstDuel.Weaken(setup);
            var bot = new BotSetup(BotBehaviorType.Humanized, level, ReplacesPlayer: false);
            return ArcherFactory.CreateArcher(setup, ArcherControllerKind.AI, bot);
        }

        var archer = ArcherFactory.CreateWithoutController(setup, ArcherControllerKind.AI);
        var marksman = archer.Body.Object.Add(new SimulatedPlayer { Archer = archer });
        marksman.Setup(duelist.AimingError);
        return marksman;
    }

    private void OnTurnStarted(Location location)
    {
        shooter = location.Side;
        shotsAtTurnStart = CountShots();
        targetHealthAtTurnStart = GetTotalHealth(Target);
    }

    /// <summary>Records the turn that has just ended, unless it has already been recorded.</summary>
    private void RecordTurn()
    {
        if (targetHealthAtTurnStart == 0) return;

        ArrowheadType? arrow = CountShots() > shotsAtTurnStart ? Shooter.CurrentArrowhead : null;
        int angle = (int)MathF.Round(Shooter.AimBlend * 180 - 90);
        turns.Add(new(shooter, arrow, angle, targetHealthAtTurnStart - GetTotalHealth(Target), Target.Health.Current, Time.Now));
        targetHealthAtTurnStart = 0;
    }

    /// <summary>Returns how many arrows the current shooter has shot in this battle so far.</summary>
    private int CountShots() => Shooter.ArrowStacks.Values.Sum(static stack => stack.Shots);

    /// <summary>Returns an archer's health, including the shield.</summary>
    private static float GetTotalHealth(Archer archer) => archer.Health.Current + archer.ShieldHealth.Current;
}
