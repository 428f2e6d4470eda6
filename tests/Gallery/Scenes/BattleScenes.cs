using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of a battle between two players on one computer, including the battle controls and popups.</summary>
internal static class BattleScenes
{
    private const double SecondsToHomePage = 4, Timeout = 20;

    /// <summary>Pointer position where the player starts dragging to draw the bow, in pixels from the bottom left corner.</summary>
    private static readonly Vector2 dragStart = new(700, 560);

    public static readonly IReadOnlyList<Entry> Entries =
    [
        CreateEntry("battle-begins", static _ => { }),
        CreateEntry("battle-gust", static stage =>
        {
            PlayTerms.ForceWind(2, 1);
            stage.Run(2);
            TurnController.I.OnCamFinishMoving(TurnController.I.CurrentLocation);
            stage.Run(0.8);
        }),
        CreateEntry("battle-aim", static stage => DrawBow(stage, new(-290, -120))),
        CreateEntry("battle-aim-slack", static stage => DrawBow(stage, new(-34, -14))),
        CreateEntry("battle-arrows", static stage => PressKeys(stage, KeyCode.Tab, KeyCode.Right)),
        CreateEntry("battle-no-arrow", static stage =>
        {
            var archer = RoundController.I.GetCurrentArcher();
            archer.ChangeArrow(ArrowheadType.Ice);
            stage.Run(2);

            archer.CurrentArrowStack.Spend(archer.CurrentArrowStack.GetAmount());
            archer.Body.ArrowFactory.DestroyArrow();
            RoundUI.I.GetPlayerPanel(archer).RefreshSelectedAmount();
            archer.Body.TakeArrow();
            stage.Run(1);

            stage.Frame(0.02, new InputEvent.MouseButton(0, true, dragStart));
            stage.Frame(0.02, new InputEvent.PointerMoved(dragStart + new Vector2(-290, -120)));
            stage.Run(0.18);
        }),
        CreateEntry("battle-stuck", static stage =>
        {
            foreach (var side in new[] { Side.Left, Side.Right })
            {
                var archer = RoundController.I.GetArcher(side, 0);
                var target = RoundController.I.GetArcher(side.Opposite(), 0);
                var offset = target.Body.Position - archer.Body.Position;
                for (int i = 0; i < 3; i++)
                {
                    var kind = i == 1 ? ArrowheadType.Fire : ArrowheadType.Empty;
                    ArrowScenes.Shoot(archer, kind, 0.24f, 0.8f, offset - new Vector2(archer.Body.Facing * (3.6f + 0.7f * i), -1.6f));
                }
            }
            stage.Run(2);
            PressKeys(stage, KeyCode.E);
            stage.Run(1);
        }),
        CreateEntry("battle-splash", static stage =>
        {
            DrawBow(stage, new(-100, -24));
            stage.Frame(0.02, new InputEvent.MouseButton(0, false, dragStart + new Vector2(-100, -24)));
            stage.RunUntil(static () => MissileCounter.I.Count == 0, Timeout);
            stage.Run(0.35);
        }),
        CreateEntry("battle-marker", static stage =>
        {
            RoundUI.I.Markers.CreateMarker().Init(RoundController.I.GetArcher(Side.Right, 0).Body.Stuff.Head);
            stage.Run(0.5);
        }),
        CreateEntry("battle-hit", static stage =>
        {
            var archer = RoundController.I.GetArcher(Side.Right, 0);
            var panel = RoundUI.I.GetPlayerPanel(archer);
            archer.DamageShield(6);
            panel.OnHealthChanged(17, 0);
            panel.AddEffectIcon(EffectSourceType.Arrow_Fire, StatusEffectIcon.Fire, 3, "", 3);
            panel.AddEffectIcon(EffectSourceType.Arrow_Ice, StatusEffectIcon.Ice, 0, "", 2);
            stage.Run(2);
        }),
        CreateEntry("battle-effects", static stage =>
        {
            var panel = RoundUI.I.GetPlayerPanel(RoundController.I.GetArcher(Side.Right, 0));
            panel.AddEffectIcon(EffectSourceType.Arrow_Fire, StatusEffectIcon.Fire, 3, "lbl_fire_post_effect_tooltip", 3);
            panel.AddEffectIcon(EffectSourceType.Arrow_Ice, StatusEffectIcon.Ice, 0, "lbl_freeze_post_effect_tooltip", 2);
            stage.Run(2);
            panel.Object.GetInChildren<EffectIconsController>()!.Object.Get<Button>()!.Click();
            stage.Run(0.5);
        }),
        CreateEntry("battle-time-over", static stage =>
        {
            TurnControllerSlave.I.OnTurnTimeout();
            TurnController.I.NextTurn();
            stage.Run(0.5);
        }),
        CreateEntry("battle-zoom-tip", static stage =>
        {
            var panel = RoundUI.I.GetPlayerPanel(RoundUI.I.CurrentArcher!);
            panel.RequestZoomTooltip();
            panel.ShowArrows();
            stage.Run(1.2);
        }),
        CreateEntry("battle-overview", static stage =>
        {
            PressKeys(stage, KeyCode.E);
            stage.Run(0.5);
        }),
        CreateEntry("battle-pause", static stage => PressKeys(stage, KeyCode.Escape)),
        CreateEntry("battle-menu", static stage =>
        {
            ShotTimerController.I.Enabled = false;                  // would send messages to an opponent who doesn't exist
            MultiplayerStuff.Create();                              // with a remote opponent, the battle continues behind the popup
            PressKeys(stage, KeyCode.Escape);
        }),
        CreateEntry("battle-won", static stage =>
        {
            RoundController.I.GetArcher(Side.Right, 0).DealDamage(1000, default, BodyPart.Head, 0);
            stage.Run(2);
            TurnControllerSlave.I.OnFinal(Side.Left, string.Format(Localization.Get("lbl_winner"), "Marrow"), showText: true);
            stage.Run(1.2);
        }),
        .. ObstacleTemplates.Layouts.Select(static layout => CreateEntry($"layout-{layout}", layout, static stage =>
        {
            PressKeys(stage, KeyCode.E);
            stage.Run(1);
        })),
    ];

    /// <summary>Creates a gallery entry that starts a battle on a level chosen by the game and then performs some actions.</summary>
    /// <param name="name">Name of the entry.</param>
    /// <param name="play">Simulates the left player's actions in the first turn.</param>
    /// <param name="quiver">Special arrows in both players' quivers. Leave this empty for a default selection.</param>
    public static Entry CreateEntry(string name, Action<HeadlessStage> play, params ArrowheadType[] quiver) => CreateEntry(name, null, play, quiver);

    /// <summary>Creates a gallery entry that starts a battle and then performs some actions.</summary>
    /// <param name="name">Name of the entry.</param>
    /// <param name="layout">Name of the obstacle layout, or null to let the game choose a level.</param>
    /// <param name="play">Simulates the left player's actions in the first turn.</param>
    /// <param name="quiver">Special arrows in both players' quivers. Leave this empty for a default selection.</param>
    public static Entry CreateEntry(string name, string? layout, Action<HeadlessStage> play, params ArrowheadType[] quiver) =>
        new(name, static () => MenuScenes.StartAfterTutorial(), SecondsToHomePage, stage =>
        {
            Rnd.Seed(1);                                    // the same battle every time, so that pictures can be compared
            LevelPick.TestLevel = layout is null ? null : new(WorldOf(layout), ObstaclesController.LayoutFolder + layout);
            FillQuiver(quiver.Length > 0 ? quiver : [ArrowheadType.Fire, ArrowheadType.Cluster, ArrowheadType.Ice, ArrowheadType.Bomb, ArrowheadType.Vampire]);

            PendingBattleMode.Set(GameMode.WithFriendOffline);
            SceneLoader.LoadScene(SceneId.Round);
            stage.RunUntil(
                static () => RoundUI.Exists && RoundUI.I.CurrentArcher is { } archer && RoundUI.I.GetPlayerPanel(archer).AreArrowsShown, Timeout);
            stage.Run(1);

            play(stage);
        });

    /// <summary>
    /// Returns the world contained in an obstacle layout's name, such as Castle in "CastleCrates". Defaults to the swamp.
    /// </summary>
    private static World WorldOf(string layout) =>
        layout == "Workbench"
            ? World.Training
            : Enum.GetValues<World>().FirstOrDefault(world => layout.Contains($"{world}", StringComparison.Ordinal));

    private static void FillQuiver(ArrowheadType[] quiver)
    {
        var profile = ProfileManager.Profile;
        profile.QuiverSlots.Clear();
        foreach (var type in quiver)
        {
            profile.ArrowLevels[type] = 3;
            profile.QuiverSlots.Add(new(type, QuiverSlotType.Epic));
        }
    }

    /// <summary>Draws the bow with the mouse, without releasing the button.</summary>
    /// <param name="stage">The stage, during a player's turn.</param>
    /// <param name="offset">Drag distance and direction, in pixels.</param>
    private static void DrawBow(HeadlessStage stage, Vector2 offset)
    {
        stage.Frame(0.02, new InputEvent.MouseButton(0, true, dragStart));
        for (int i = 1; i <= 10; i++) stage.Frame(0.02, new InputEvent.PointerMoved(dragStart + offset * (i / 10f)));
        stage.Run(0.6);
    }

    /// <summary>Presses keys one after another, with a short pause after each.</summary>
    public static void PressKeys(HeadlessStage stage, params KeyCode[] keys)
    {
        foreach (var key in keys)
        {
            stage.Press(key, 0.3);
        }
    }
}
