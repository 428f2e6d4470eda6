using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Services;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>
/// The battle HUD, including the archers' panels, the wind indicator, aiming aids and messages. Updates itself in response to battle
/// events.
/// </summary>
public sealed partial class RoundUI : UIController<RoundUI>
{
    public const string TemplatePath = "Prefabs/UI/RoundUI";

    /// <summary>
    /// Distance from the right edge of the screen to the right player's panel, in canvas units. Leaves space for the pause button.
    /// </summary>
    public const float RightPanelMargin = Style.SideMargin + Style.MinTouchSize + 16;

    /// <summary>Minimum width of the HUD, in canvas units. In a narrower window, everything is scaled down.</summary>
    private const float MinWidth = 1660;

    private const float TurnTextTop = 170, FinalTextTop = 210;

    /// <summary>Size of the first dot in a trajectory preview, in canvas units.</summary>
    private static readonly Vector2 dotSize = new(21);

    private readonly Dictionary<Archer, PlayerPanel> panels = [];
    private AimBar aim = null!;
    private DotBar aimDots = null!, trackDots = null!;
    private WindBar wind = null!;
    private TimerBar timer = null!;
    private TurnTextBar turnText = null!;
    private FinalTextBar finalText = null!;
    private SettingsPopupInRound? settings;
    private ComplaintPopupInRound? complaints;
    private PlateInfoComplaint? complaintPlate;

    /// <summary>Whether the player minimised the window while the battle was loading, and hasn't returned yet.</summary>
    private bool wasMinimisedWhileLoading;

    /// <summary>
    /// Whether a popup covers the battle. Keys and gamepads then select the popup's buttons instead of controlling the battle.
    /// </summary>
    public static bool IsCovered => EventSystem.Current.SendsNavigation;

    /// <summary>The archer whose turn it is, or null before the first turn.</summary>
    public Archer? CurrentArcher { get; private set; }

    /// <summary>Whether to show the trajectory of the player's previous shot while they are aiming.</summary>
    public bool ShowTrackDots { get; set; } = true;

    public SceneObject WindBarObject => wind.Object;

    /// <summary>Layer for status effects that obscure the player's view.</summary>
    public PostEffectViewBar PostBar { get; private set; } = null!;

    public MarkerBar Markers { get; private set; } = null!;

    /// <summary>Layer for tutorial graphics, drawn over the battle but behind the archers' panels.</summary>
    public RectTransform TutorialLayer { get; private set; } = null!;

    /// <summary>The chat popup, or null if there is nobody to chat with.</summary>
    public ChatPopup? Chat { get; private set; }

    /// <summary>
    /// Whether a screen transition covers the battle or is still playing. The battle can't be paused then, because the transition would
    /// never end.
    /// </summary>
    private static bool IsLoading => UITransitionEffect.Exists && UITransitionEffect.I is { IsShown: true } or { IsPlaying: true };

    private PlayerPanel? CurrentPanel => CurrentArcher is { } archer ? GetPlayerPanel(archer) : null;

    /// <summary>Registers the HUD template. Instances created without a parent get their own canvas.</summary>
    public static void Register() => Templates.Register(TemplatePath, static parent =>
    {
        var root = parent is null ? Canvas.Create(nameof(RoundUI)).Object : new SceneObject(nameof(RoundUI), parent).Rect.Stretch().Object;
        return root.Add<RoundUI>().Object;
    });

    public PlayerPanel GetPlayerPanel(Archer archer) => panels[archer];

    public void HideCurrentTimer() => GetPlayerPanel(RoundController.I.GetCurrentArcher()).HideTimer();

    /// <summary>Shows the on-screen bowstring at the start of a drag, and disables the other controls.</summary>
    /// <param name="at">Start of the drag, in screen pixels; y points up.</param>
    public void ShowDragStart(Vector2 at)
    {
        aim.ShowStart(at, CurrentArcher!.Team, CurrentArcher.Body.Facing);
        CurrentPanel!.SetAiming(true);
    }

    /// <summary>Updates the on-screen bowstring while the player drags.</summary>
    /// <param name="start">Start of the drag, in screen pixels; y points up.</param>
    /// <param name="current">Current position of the drag, in screen pixels; y points up.</param>
    /// <param name="pull">How far the bow is drawn, from 0 to 1.</param>
    public void DrawDrag(Vector2 start, Vector2 current, float pull) => aim.Show(start, current, pull);

    /// <summary>Shows or fades out the dotted preview of the current shot, ignoring wind.</summary>
    /// <inheritdoc cref="DotBar.Draw"/>
    public void DrawAimDots(ShotTrajectory trajectory, Side side, int count, bool shown) => aimDots.Draw(trajectory, side, count, shown);

    /// <summary>
    /// Shows the dotted trajectory of the previous shot, ignoring wind. Does nothing if <see cref="ShowTrackDots"/> is false.
    /// </summary>
    /// <inheritdoc cref="DotBar.Draw"/>
    public void DrawTrackDots(ShotTrajectory trajectory, Side side, int count)
    {
        if (ShowTrackDots) trackDots.Draw(trajectory, side, count, shown: true);
    }

    /// <summary>
    /// Hides the bowstring and the trajectory dots, and enables the other controls again. Called when the player stops aiming.
    /// </summary>
    public void HideAim()
    {
        aim.Hide();
        ClearAimDots();
        CurrentPanel?.SetAiming(false);
    }

    public void ClearAimDots()
    {
        aimDots.Clear();
        trackDots.Clear();
    }

    /// <summary>
    /// Called when the player clicks outside the HUD controls. Closes the arrow bar unless it is pinned, and zooms back in to the archer.
    /// </summary>
    public override void OnSpaceClick() => CurrentPanel?.OnEmptyClick();

    /// <summary>Prompts the player to choose another arrow type. Called when they try to aim with one that has run out.</summary>
    public void AskForArrow() => CurrentPanel?.AskForArrow();

    /// <summary>
    /// Called when the player presses the pause button or Escape. Closes the open popup, or opens the pause menu if there is none.
    /// </summary>
    public void PauseBtnPressed()
    {
        if (IsLoading) return;

        if (complaints is { IsShown: true })
        {
            complaints.Hide();
            return;
        }

        if (settings is { IsShown: true })
        {
            settings.Hide();
            return;
        }

        if (RoundController.I.IsEnded) return;

        settings ??= SettingsPopupInRound.Build(new PageMaker(LevelController.PaperWorld), Object.Rect);
        settings.Show();
        AnalyticsAggregator.LogSettingsOpen(inMenu: false);
    }

    public void ShowComplaints()
    {
        complaints ??= ComplaintPopupInRound.Build(new PageMaker(LevelController.PaperWorld), Object.Rect);
        complaints.Show();
    }

    public void ShowComplaintPlate()
    {
        if (complaintPlate is null)
        {
            var card = AddTextCard(Object.Rect, TurnTextTop);
            complaintPlate = card.Object.Add(new PlateInfoComplaint(new PageMaker(LevelController.PaperWorld), card));
        }
        complaintPlate.Show();
    }

    /// <summary>
    /// Called when the window is minimised. Pauses the battle so the player doesn't miss any turns, unless the opponent is playing online.
    /// </summary>
    protected override void OnMinimised()
    {
        bool isTalking = Chat is { IsShown: true };
        if (isTalking) Chat!.Hide();

        wasMinimisedWhileLoading = IsLoading;
        if (!MultiplayerStuff.HasRemoteOpponent && (isTalking || !IsCovered)) PauseBtnPressed();
    }

    protected override void OnFocusChanged(bool hasFocus) => wasMinimisedWhileLoading &= !hasFocus;

    protected override void Construct()
    {
        var events = EventSystem.Current;
        Listen(() => events.SendsNavigation = false, () => events.SendsNavigation = true);
        Listen(() => FightBeh.Prepared += Setup, () => FightBeh.Prepared -= Setup);
    }

    protected override void Dispose() { }

    protected override void OnBeforeShow() { }

    /// <summary>Called when a transition has ended. Pauses the battle if the player minimised the window while it was loading.</summary>
    private void OnTransitionFinished()
    {
        if (wasMinimisedWhileLoading && !IsLoading) OnMinimised();
    }

    /// <summary>Builds the HUD once the level and the archers are ready.</summary>
    private void Setup(FightBeh fight)
    {
        var make = new PaperControls(LevelController.PaperWorld);
        if (UIManager.Exists) UIManager.I.World = make.World;
        var hudLayer = AddHudLayer();

        PostBar = new SceneObject("Effects on the eyes", hudLayer).Add<PostEffectViewBar>();
        PostBar.Object.Rect.Stretch();
        Markers = new SceneObject("Markers", hudLayer).Add(new MarkerBar(make));
        Markers.Object.Rect.Stretch();

        BuildAim(make, hudLayer);
        BuildTop(make, hudLayer);

        foreach (var side in fight.Archers)
        {
            for (int i = 0; i < side.Count; i++)
            {
                var panel = panels[side[i]] = new SceneObject($"Panel of {side[i].Location}", hudLayer).Add<PlayerPanel>();
                panel.Setup(side[i], make, timer);
                panel.OffsetArrowsBar(side.Count - 1 - i);
            }
        }

        BuildTexts(make, hudLayer);
        if (MultiplayerStuff.Exists) BuildChat(make, hudLayer);

        Object.Add(new UIOnHardBack { Clicked = PauseBtnPressed, IsForPause = true });
        ListenToBattle();
        Listen(() => UITransitionEffect.TransitionFinished += OnTransitionFinished, () => UITransitionEffect.TransitionFinished -= OnTransitionFinished);
    }

    /// <summary>
    /// Adds the parent of all HUD elements. It fills the window, and is scaled down if the window is narrower than <see cref="MinWidth"/>.
    /// </summary>
    private RectTransform AddHudLayer()
    {
        var window = Object.Rect;
        var hudLayer = new SceneObject("Ground", window).Rect;
        Listen(() => window.SizeChanged += Fit, () => window.SizeChanged -= Fit);
        Fit();
        return hudLayer;

        void Fit()
        {
            float scale = MathF.Min(1, window.Width / MinWidth);
            hudLayer.LocalScale = new(scale, scale, 1);
            hudLayer.SizeDelta = window.Size / scale;
        }
    }

    private void BuildAim(PaperControls make, RectTransform hudLayer)
    {
        trackDots = AddDots("Last shot", Style.Mix(make.World.Tone(4), make.World.Tone(0), 0.35f), make.World.Tone(5));
        aimDots = AddDots("Aim", make.World.Tone(0), make.World.Ink);
        TutorialLayer = new SceneObject("Board", hudLayer).Rect.Stretch();

        aim = new SceneObject("String", hudLayer).Add(new AimBar { World = make.World });
        aim.Rect.Stretch();

        DotBar AddDots(string name, SKColor face, SKColor edge)
        {
            var sprite = new Sprite(dotSize, Paint, name);
            var bar = new SceneObject(name, hudLayer).Add(new DotBar(sprite));
            bar.Object.Rect.Stretch();
            return bar;

            void Paint(SKCanvas canvas)
            {
                using var paper = new Paper(canvas, make.World);
                Arrow.Dot(paper, new(dotSize.X / 2, dotSize.Y / 2), dotSize.X / 2, face, edge);
            }
        }
    }

    private void BuildTop(PaperControls make, RectTransform hudLayer)
    {
        var strip = new SceneObject("Wind", hudLayer).Rect;
        strip.Anchor(0.5f, 1).AnchoredPosition = new(0, -Style.TopMargin - 56);
        wind = strip.Object.Add(new WindBar(make, strip));

        var disc = new SceneObject("Time", strip).Rect;
        timer = disc.Object.Add(new TimerBar(make, disc));

        var pause = make.Button(hudLayer);
        pause.IsNavigable = false;
        pause.Rect.Pivot = Vector2.One;
        pause.Rect.Anchor(1, 1).AnchoredPosition = new(-Style.SideMargin, -Style.TopMargin);
        pause.Rect.SizeDelta = new(Style.MinTouchSize);
        make.Paint(pause.Rect, "Sign", static (p, size) => Hud.PauseIcon(p, 0, 0)).Rect.Stretch();
        pause.Clicked += PauseBtnPressed;
        pause.Object.Add<ClickSound>();
    }

    private void BuildTexts(PaperControls make, RectTransform hudLayer)
    {
        RectTransform first = AddTextCard(hudLayer, TurnTextTop);
        RectTransform last = AddTextCard(hudLayer, FinalTextTop);
        turnText = first.Object.Add(new TurnTextBar(make, first));
        finalText = last.Object.Add(new FinalTextBar(make, last));
    }

    /// <summary>
    /// Builds the chat popup and a speech bubble for each archer. The bubbles are added last to appear in front of the popup.
    /// </summary>
    private void BuildChat(PaperControls make, RectTransform hudLayer)
    {
        foreach (var (archer, panel) in panels)
        {
            if (panel.Chat is { } button)
                Chat = ChatPopup.Build(new PageMaker(make.World), hudLayer, archer, button.Object.Rect);
        }

        foreach (var archer in panels.Keys)
        {
            var tail = new SceneObject("Bubble", hudLayer).Rect;
            tail.Object.Add(new ChatRecieveBubble(archer, make, tail));
        }
    }

    /// <summary>Adds an empty message card, centred below the top edge of the screen.</summary>
    /// <param name="hudLayer">Parent of the card.</param>
    /// <param name="top">Distance from the top edge, in canvas units.</param>
    private static RectTransform AddTextCard(RectTransform hudLayer, float top)
    {
        var card = new SceneObject("Text", hudLayer).Rect;
        card.Pivot = new(0.5f, 1);
        card.Anchor(0.5f, 1).AnchoredPosition = new(0, -top);
        return card;
    }
}
