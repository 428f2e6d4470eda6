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

/// <summary>A duel for two at one machine, come to the left player's first shot. He has two arrows of another kind besides the plain ones.</summary>
internal sealed class PlayedDuel : IDisposable
{
    /// <summary>Where nothing but the battle is.</summary>
    public static readonly Vector2 Hand = new(900, 500);

    /// <param name="layout">What is between the archers; the game's own choice if there is none.</param>
    /// <param name="special">The other kind.</param>
    /// <param name="seed">Of all that is drawn, such as how far apart the archers stand.</param>
    public PlayedDuel(string? layout = null, ArrowheadType special = ArrowheadType.Ice, int seed = SeededChanceAttribute.Seed)
    {
        LevelPick.Chosen = layout is null ? null : new(World.Swamp, ObstaclesController.LayoutFolder + layout);
        HitAnimationVariants.InitCycles();
        GameScenes.Register();
        Stage.Add(new Localization()).Object.Keep();
        UIManager.Create();
        UITransitionEffect.Create();
        var profile = ProfileManager.Profile;
        profile.ArrowLevels[special] = 1;
        profile.QuiverSlots = [new(special, QuiverSlotType.Normal)];
        PendingBattleMode.Set(GameMode.WithFriendOffline);
        Rnd.Seed(seed);       // whatever the covers and hints of former duels have drawn
        Stage.Stage.Scenes.Load(nameof(SceneId.Round));
        Stage.Frames(2);
        AwaitShooter(Side.Left);
    }

    public HeadlessStage Stage { get; } = new();

    public Archer Shooter => RoundController.I.GetCurrentArcher();

    public PlayerPanel Panel => RoundUI.I.GetPlayerPanel(Shooter);

    /// <summary>Until he has an arrow on his bow and may shoot.</summary>
    public void AwaitShooter(Side side)
    {
        bool comes = Stage.RunUntil(() => TurnController.I.CurrentLocation.Side == side && RoundUI.I.CurrentArcher == Shooter && Panel.AreArrowsShown && Shooter.Body.IsReady);
        Assert.That(comes, $"the {side} archer's turn doesn't come");
        Stage.Run(0.5);
    }

    public void PutDown(Vector2 at) => Stage.Frame(events: new InputEvent.MouseButton(0, true, at));

    public void MoveTo(Vector2 at) => Stage.Frame(events: new InputEvent.PointerMoved(at));

    public void LetGo(Vector2 at) => Stage.Frame(events: new InputEvent.MouseButton(0, false, at));

    public void Drag(Vector2 way) => Stage.Drag(Hand, Hand + way);

    /// <param name="at">In the world of canvases.</param>
    public void Click(Vector3 at) => Stage.Click(Canvas.ToPixels(at), 0.3);

    public void Press(KeyCode key) => Stage.Press(key, 0.3);

    public void Dispose()
    {
        LevelPick.Chosen = null;
        GameInputManager.SetEnabled(false);
        Stage.Dispose();
    }
}
