using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Gallery.Scenes;

/// <summary>
/// Gallery screenshots of a single battle between two players on one computer. Each screenshot continues the battle from the previous one.
/// </summary>
internal static class StoryScenes
{
    /// <summary>Range of aim directions to try for a shot. 0.5 is straight ahead, 1 is straight up.</summary>
    private const float MinAim = 0.42f, MaxAim = 0.86f;

    /// <summary>Time between pressing the mouse button and releasing it to shoot, in seconds.</summary>
    private const float DrawTime = 1.32f;

    /// <summary>Heights of an archer's chest and head above the ground, in world units.</summary>
    private const float ChestHeight = 1.2f, HeadHeight = 1.85f;

    /// <summary>Height at which the bonus box floats, in world units.</summary>
    private const float BoxHeight = 8.5f;
    private const double Timeout = 25;

    /// <summary>Pointer position where the players start dragging to draw the bow, in pixels from the bottom left corner.</summary>
    private static readonly Vector2 dragStart = new(960, 620);

    /// <summary>The parts of the battle, in chronological order. A screenshot is taken at the end of each part.</summary>
    private static readonly (string Name, Action<HeadlessStage> Play)[] parts =
    [
        ("flames", static stage =>
        {
            SelectArrow(stage, ArrowheadType.Fire);
            Shoot(stage, _ => Feet(Side.Right) + new Vector2(-1.1f, 0));
            WaitUntil(stage, static () => Right.IsPostEffectOnWispling(EffectSourceType.Arrow_Fire));
            stage.Run(0.6);
        }),
        ("thrown-back", static stage =>
        {
            WaitForTurn(stage, Side.Right);
            SelectArrow(stage, ArrowheadType.Dispel);
            Shoot(stage, _ => Feet(Side.Left) + new Vector2(0, HeadHeight)); // above the shield
            WaitUntil(stage, static () => Left.IsPostEffectOnWispling(EffectSourceType.Arrow_Fire));
            stage.Run(0.6);
        }),
        ("healing-won", static stage =>
        {
            Left.RestoreHealth(25);                         // otherwise, the fire would end the battle here
            WaitForTurn(stage, Side.Left);
            foreach (var other in ObstaclesController.I.Object.GetAllInChildren<BonusBox>().ToArray()) other.Object.Destroy();
            stage.Run(0.1);

            BonusesController.I.SpawnBonus(BonusEffectType.Heal, 0, BoxHeight);
            var box = ObstaclesController.I.Spots[^1].Transporter.Obstacle!.Transform;
            SelectArrow(stage, ArrowheadType.Empty);
            stage.RunUntil(() => MathF.Abs(box.Position.X) < 3, Timeout);

            var before = box.Position.XY();
            stage.Run(0.5);
            var now = box.Position.XY();
            var speed = 2 * (now - before);
            Shoot(stage, time => now + speed * (DrawTime + time));
            WaitUntil(stage, static () => Left.Abilities[0] is not null);
            stage.Run(1);
        }),
        ("healing-used", static stage =>
        {
            WaitForTurn(stage, Side.Right);
            SelectArrow(stage, ArrowheadType.Empty);
            Shoot(stage, static _ => new(0, LevelTemplates.SubPlatformHeight));
            WaitForTurn(stage, Side.Left);
            var bar = RoundUI.I.GetPlayerPanel(Left).Object.GetInChildren<AbilityBar>()!;
            stage.Click(bar.Object.GetInChildren<Button>()!.Rect, 0.3);
            stage.Run(1);
        }),
        ("sword", static stage =>
        {
            Right.DealDamage(Right.Health.Current - 3, default, BodyPart.None, -1); // as if many turns had passed
            SelectArrow(stage, ArrowheadType.Sword);
            Shoot(stage, _ => Feet(Side.Right) + new Vector2(0, ChestHeight));
            WaitUntil(stage, static () => RoundController.I.IsEnded);
            stage.Run(1.2);
        }),
    ];

    /// <summary>Gallery entries for the parts of the battle. Each entry first replays all earlier parts.</summary>
    public static readonly IReadOnlyList<Entry> Entries =
    [
        .. parts.Select(static (part, i) => BattleScenes.CreateEntry($"story-{i + 1}-{part.Name}", "OpenBonus", stage =>
        {
            WaitForTurn(stage, Side.Left);
            for (int k = 0; k <= i; k++) parts[k].Play(stage);
        }, ArrowheadType.Fire, ArrowheadType.Dispel, ArrowheadType.Sword)),
    ];

    private static Archer Left => RoundController.I.GetArcher(Side.Left, 0);

    private static Archer Right => RoundController.I.GetArcher(Side.Right, 0);

    private static Vector2 Feet(Side side) => RoundController.I.GetArcher(side, 0).Body.Position;

    private static void WaitForTurn(HeadlessStage stage, Side side)
    {
        WaitUntil(stage, () => TurnController.I.CurrentLocation.Side == side && RoundUI.I.CurrentArcher is { } archer && archer.Side == side
            && RoundUI.I.GetPlayerPanel(archer).AreArrowsShown && archer.Body.IsReady);
        stage.Run(0.5);
    }

    private static void WaitUntil(HeadlessStage stage, Func<bool> condition)
    {
        if (!stage.RunUntil(condition, Timeout))
            throw new InvalidOperationException("The battle took an unexpected course.");
    }

    /// <summary>Selects an arrow type for the current archer, unless it is already selected.</summary>
    private static void SelectArrow(HeadlessStage stage, ArrowheadType type)
    {
        var bar = RoundUI.I.GetPlayerPanel(RoundUI.I.CurrentArcher!).Object.GetInChildren<ArrowsBar>()!;
        if (RoundUI.I.CurrentArcher!.CurrentArrowhead == type) return;
        Click(stage, bar.SelectedIconPosition);
        stage.Run(0.5);
        Click(stage, bar.Object.GetAllInChildren<ArrowIcon>().First(icon => icon.Kind == type).Position);
        stage.Run(1.5);
    }

    /// <summary>Draws the bow fully with the mouse and shoots, aiming so that the arrow hits a moving target.</summary>
    /// <param name="stage">The stage, during a player's turn.</param>
    /// <param name="target">Returns the target's position, given the time since the shot in seconds.</param>
    private static void Shoot(HeadlessStage stage, Func<float, Vector2> target)
    {
        var archer = RoundUI.I.CurrentArcher!;
        PlayTerms.ForceWind(0, 1);
        float aim = FindAim(archer, target);
        float length = DragAimInput.FullPull * stage.Stage.Screen.Size.Y + 4;
        var offset = new Vector2(-archer.Body.Facing * MathF.Sin(aim * MathF.PI), MathF.Cos(aim * MathF.PI)) * length;

        stage.Frame(0.02, new InputEvent.MouseButton(0, true, dragStart));
        for (int i = 1; i <= 40; i++) stage.Frame(0.02, new InputEvent.PointerMoved(dragStart + offset * (i / 40f)));
        stage.Run(0.5);
        stage.Frame(0.02, new InputEvent.MouseButton(0, false, dragStart + offset));
    }

    /// <summary>Returns the aim direction that brings an arrow closest to a moving target, at full draw and without wind.</summary>
    private static float FindAim(Archer archer, Func<float, Vector2> target)
    {
        var arrowStarts = SettingsProvider.GetAimPoints().Points;
        var forward = new Vector2(archer.Body.Facing, 1);
        float gravity = MathUtils.ReduceByFraction(PlayTerms.I.GetGravity(), archer.Body.ArrowFactory.CurrentArrow!.GetAero().FlyFactor);

        float bestAim = MinAim;
        float minDistance = float.MaxValue;
        for (float aim = MinAim; aim < MaxAim; aim += 0.0005f)
        {
            var start = arrowStarts[(int)MathF.Round(aim * (arrowStarts.Count - 1))];
            for (float time = 0; time < 5; time += 0.01f)
            {
                var flight = MathUtils.GetTrajectoryOffset(archer.Bow.ForceStat, time, (aim - 0.5f) * MathF.PI, gravity, wind: 0);
                var position = archer.Body.Position + forward * (start + flight);
                float distance = Vector2.Distance(position, target(time));
                if (distance < minDistance)
                {
                    minDistance = distance;
                    bestAim = aim;
                }
            }
        }

        return bestAim;
    }

    private static void Click(HeadlessStage stage, Vector3 at) => stage.Click(Canvas.ToPixels(at), 0.3);
}
