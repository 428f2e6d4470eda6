using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Progression;
using Morvek.Common;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of arrows in flight, and of arrows that have hit the ground, a wall or an archer.</summary>
internal static class ArrowScenes
{
    /// <summary>
    /// Arrow launch speed at full draw. Multiply by <see cref="MathUtils.TrajectoryTimeScale"/> to get world units per second.
    /// </summary>
    private const float FullSpeed = 13.2f;

    /// <summary>Height of the ground, in world units.</summary>
    private const float GroundHeight = -3.1f;

    /// <summary>Distance of each archer from the centre of the field, in world units.</summary>
    private const float ArcherDistance = 11;

    private static readonly PaperWorld world = PaperWorld.Castle;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("arrow-flight", () => Build(Volley), seconds: 1.9f),
        new("arrow-hits", () => Build(Volley), seconds: 3.2f),
        new("arrow-glances", () => Build(Glance, blockedFraction: 1), seconds: 1.65f),
        new("arrow-kinds", () => Build(AllKinds), seconds: 1.1f),
        ShowEvent("arrow-embers", "Lanterns"),
        ShowEvent("arrow-flakes", "Snow"),
    ];

    /// <summary>Creates a gallery entry that shows arrows in flight during a seasonal event.</summary>
    private static Entry ShowEvent(string name, string environment) => new(name, () =>
    {
        EnvironmentManager.InitInstanceFromEmptyGameObject();
        EnvironmentManager.Instance.Apply(EnvironmentManager.GetEnvironmentConfig(environment)!);
        Build(Volley);
    }, seconds: 1.9f);

    /// <summary>
    /// Builds a battlefield with an archer on each side and a wall in between, and starts a coroutine that shoots arrows.
    /// </summary>
    /// <param name="play">Creates the coroutine, given the left and the right archer.</param>
    /// <param name="blockedFraction">
    /// Fraction of the damage that the ground and the wall block. At 1, arrows glance off instead of sticking.
    /// </param>
    private static void Build(Func<Archer, Archer, IEnumerator> play, float blockedFraction = 0)
    {
        GameLayers.SetCollisions(Stage.Current.Physics);
        GameTemplates.Register();
        HitAnimationVariants.InitCycles();
        Stage.Current.Renderer.Background = world.Tone(1.3f);

        var camera = RoundCamera.Create();
        camera.SetSize(Style.H / Style.WorldUnit / 2);
        camera.Behavior.IsLocked = true;
        camera.PlayRect = new(-20, -20, 40, 60);

        new SceneObject("clock").Add<ShotTimerController>();
        new SceneObject("effects").Add<PoolController>();
        PlayTerms.I.Init(GlobalValues.DefaultWind, GlobalValues.DefaultGravity);
        var round = new SceneObject("round").Add(new RoundController { Enabled = false });
        var fight = new IdleBattleMode(round);
        round.FightBeh = fight;
        round.SwitchMasterRole(true);
        TurnController.I.SetStrategy(InputModeType.FreeShooting);

        AddBlock(new(0, GroundHeight - 1), new(40, 2), blockedFraction);
        AddBlock(new(5, GroundHeight + 1.2f), new(0.8f, 2.4f), blockedFraction);
        var left = AddArcher(fight, Side.Left, ShieldSize.None);
        var right = AddArcher(fight, Side.Right, ShieldSize.None);
        ShotTimerController.I.StartShotTimer();
        left.Body.StartRoutine(play(left, right));
    }

    private static Archer AddArcher(IdleBattleMode fight, Side side, ShieldSize shield)
    {
        var archer = Archer.Create(
            new()
            {
                Name = side.ToString(), Location = new(side, 0), Health = 1000, Shield = 50, ShieldSize = shield, BowLevel = 1, Bow = BowType.BowSimple,
                Arrows = [.. Enumerable.Range(0, 14).Select(static i => new QuiverEntry((ArrowheadType)i, 1, -1))], Flag = FlagPicture.CreateBlank(),
            },
            ArcherControllerKind.Input, new(side == Side.Left ? -ArcherDistance : ArcherDistance, GroundHeight));
        archer.Body.SetFlagVisible(false);
        fight.Archers[(int)side].Add(archer);
        return archer;
    }

    private static void AddBlock(Vector2 centre, Vector2 size, float blockedFraction)
    {
        var block = new SceneObject("block") { Position = new(centre, 0.5f), Layer = GameLayers.Geometry };
        block.Add(new BoxCollider { Size = size });
        block.Add(new StuffDamageReceiver { BlockedFraction = blockedFraction });
        block.Add(new Drawing(canvas =>
        {
            using var paper = new Paper(canvas, world);
            var (w, h) = (size.X * Style.WorldUnit, size.Y * Style.WorldUnit);
            paper.Cut(world.Tone(7), world.Tone(1), new(0, -1), 4, Shape.Box(-w / 2, -h / 2, w, h));
        }));
    }

    private static IEnumerator Volley(Archer left, Archer right)
    {
        (float Aim, float Pull)[] shots = [(0.52f, 0.7f), (0.55f, 0.82f), (0.6f, 0.78f), (0.62f, 0.93f), (0.6f, 0.96f), (0.59f, 0.99f), (0.5f, 1)];
        foreach (var (aim, pull) in shots)
        {
            Shoot(left, ArrowheadType.Empty, aim, pull, default);
            yield return Wait.Seconds(0.12f);
        }
    }

    private static IEnumerator Glance(Archer left, Archer right)
    {
        Shoot(left, ArrowheadType.Empty, 0.6f, 0.78f, default);
        Shoot(left, ArrowheadType.Empty, 0.53f, 0.7f, default);
        yield break;
    }

    private static IEnumerator AllKinds(Archer left, Archer right)
    {
        foreach (var (i, kind) in Enum.GetValues<ArrowheadType>().Where(static kind => kind != ArrowheadType.None).Index())
            Shoot(i % 2 == 0 ? left : right, kind, 0.56f, 0.85f, new(0, i * 0.62f - 0.5f));
        yield break;
    }

    /// <summary>Launches an arrow without animating the archer.</summary>
    /// <param name="archer">The archer who owns the arrow.</param>
    /// <param name="kind">Type of the arrow.</param>
    /// <param name="aim">Aim direction, from 0 (straight down) to 1 (straight up). 0.5 is straight ahead.</param>
    /// <param name="pull">How far the bow is drawn, from 0 to 1.</param>
    /// <param name="offset">Offset of the launch position from the archer's bow, in world units.</param>
    internal static void Shoot(Archer archer, ArrowheadType kind, float aim, float pull, Vector2 offset)
    {
        var arrow = ArrowFactory.Create(kind, level: 1, bowLevel: 1, archer);
        arrow.Transform.Position = new(archer.Body.Position + offset + new Vector2(0.72f * archer.Body.Facing, 1.39f), 0);
        arrow.Launch(MathUtils.AimToAngle(aim, arrow.IsTowardRight).ToRadians(), pull * FullSpeed, withSound: false);
    }

    /// <summary>Minimal battle mode that only provides the archers. There are no turns, and the battle never ends.</summary>
    private sealed class IdleBattleMode(IRoundController round) : FightBeh(round)
    {
        public override bool UsesTurnTimer => false;

        public override void Run() { }

        public override void Finish(Archer? winner) { }
    }
}
