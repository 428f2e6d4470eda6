using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Tests.Battle;

/// <summary>
/// A duel between two players on one computer, ready for the left player's first shot. Each archer has two special arrows in addition to
/// the plain ones.
/// </summary>
internal sealed class PlayedDuel : IDisposable
{
    /// <summary>Pointer position where drags start, in pixels from the bottom left corner. No UI controls cover this position.</summary>
    public static readonly Vector2 DragStart = new(900, 500);

    /// <param name="layout">Name of the obstacle layout, or null to let the game choose one.</param>
    /// <param name="special">Type of the two special arrows that each archer has.</param>
    /// <param name="seed">Random seed. It also determines the distance between the archers.</param>
    public PlayedDuel(string? layout = null, ArrowheadType special = ArrowheadType.Ice, int seed = SeededChanceAttribute.Seed)
    {
        LevelPick.TestLevel = layout is null ? null : new(World.Swamp, ObstaclesController.LayoutFolder + layout);
        HitAnimationVariants.InitCycles();
        GameScenes.Register();
        Stage.Add(new Localization()).Object.MakePersistent();
        UIManager.Create();
        UITransitionEffect.Create();

        var profile = ProfileManager.Profile;
        profile.ArrowLevels[special] = 1;
        profile.QuiverSlots = [new(special, QuiverSlotType.Normal)];
        PendingBattleMode.Set(GameMode.WithFriendOffline);

        Rnd.Seed(seed);                                     // earlier duels in the same test have already drawn random numbers
        Stage.Stage.Scenes.Load(nameof(SceneId.Round));
        Stage.Frames(2);
        AwaitShooter(Side.Left);
    }

    public HeadlessStage Stage { get; } = new();

    public Archer Shooter => RoundController.I.GetCurrentArcher();

    public PlayerPanel Panel => RoundUI.I.GetPlayerPanel(Shooter);

    /// <summary>Runs the game until the archer on the given side is ready to shoot.</summary>
    public void AwaitShooter(Side side)
    {
        bool hasBegun = Stage.RunUntil(() => TurnController.I.CurrentLocation.Side == side
            && RoundUI.I.CurrentArcher == Shooter && Panel.AreArrowsShown && Shooter.Body.IsReady);
        Assert.That(hasBegun, $"the {side} archer's turn has begun");
        Stage.Run(0.5);
    }

    public void PressMouse(Vector2 position) => Stage.Frame(events: new InputEvent.MouseButton(0, true, position));

    public void MoveMouse(Vector2 position) => Stage.Frame(events: new InputEvent.PointerMoved(position));

    public void ReleaseMouse(Vector2 position) => Stage.Frame(events: new InputEvent.MouseButton(0, false, position));

    public void Drag(Vector2 offset) => Stage.Drag(DragStart, DragStart + offset);

    /// <summary>
    /// Lets the left archer shoot the last ice arrow, and then the right archer shoot. The left archer has to choose another arrow type next.
    /// </summary>
    public void UseUpIceArrows()
    {
        var left = RoundController.I.GetArcher(Side.Left, 0);
        left.ChangeArrow(ArrowheadType.Ice);
        left.CurrentArrowStack.Spend(1);
        AwaitShooter(Side.Left);
        Drag(new(-320, -100));
        AwaitShooter(Side.Right);
        Drag(new(320, -100));
    }

    /// <summary>Clicks at a position given in canvas world space.</summary>
    public void Click(Vector3 position) => Stage.Click(Canvas.ToPixels(position), 0.3);

    public void Press(KeyCode key) => Stage.Press(key, 0.3);

    public void Dispose()
    {
        LevelPick.TestLevel = null;
        GameInputManager.SetEnabled(false);
        Stage.Dispose();
    }
}
