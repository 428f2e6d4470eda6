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

/// <summary>What lies over the battle: panels, wind, aim, texts. The battle says what happened; it shows it.</summary>
public sealed partial class RoundUI : UIController<RoundUI>
{
    public const string TemplatePath = "Prefabs/UI/RoundUI";

    /// <summary>From the right edge to the right player's panel: the pause button stands between.</summary>
    public const float RightPanelSide = Style.Side + Style.Touch + 16;

    /// <summary>Units; in a narrower window everything is smaller.</summary>
    private const float MinWidth = 1660;

    private const float TurnTextTop = 170, FinalTextTop = 210;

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
    private bool isPutAway;

    /// <summary>A popup lies over the battle and has the keys: only then do they lead from button to button.</summary>
    public static bool IsCovered => EventSystem.Current.SendsNavigation;

    /// <summary>Whose turn it shows; nobody before the first.</summary>
    public Archer? CurrentArcher { get; private set; }

    /// <summary>Whether the way of the last shot is shown to who aims.</summary>
    public bool ShowTrackDots { get; set; } = true;

    public SceneObject WindBarObject => wind.Object;

    /// <summary>For what lasting effects do to the player's eyes.</summary>
    public PostEffectViewBar PostBar { get; private set; } = null!;

    public MarkerBar Markers { get; private set; } = null!;

    /// <summary>Behind all panels, for what a lesson draws into the battle.</summary>
    public RectTransform Board { get; private set; } = null!;

    /// <summary>If there is somebody to talk to.</summary>
    public ChatPopup? Chat { get; private set; }

    /// <summary>Nothing of the battle can be seen yet, or is about to be. If time stood still now, that would never change.</summary>
    private static bool IsLoading => UITransitionEffect.Exists && UITransitionEffect.I is { IsShown: true } or { IsPlaying: true };

    private PlayerPanel? CurrentPanel => CurrentArcher is { } archer ? GetPlayerPanel(archer) : null;

    /// <summary>On a canvas of its own where there is none.</summary>
    public static void Register() => Templates.Register(TemplatePath, static parent =>
    {
        var root = parent is null ? Canvas.Create(nameof(RoundUI)).Object : new SceneObject(nameof(RoundUI), parent).Rect.Stretch().Object;
        return root.Add<RoundUI>().Object;
    });

    public PlayerPanel GetPlayerPanel(Archer archer) => panels[archer];

    public void HideCurrentTimer() => GetPlayerPanel(RoundController.I.GetCurrentArcher()).HideTimer();

    /// <summary>A finger has been put down to aim.</summary>
    /// <param name="at">Pixels, y up.</param>
    public void ShowDragStart(Vector2 at)
    {
        aim.ShowStart(at, CurrentArcher!.Team);
        CurrentPanel!.SetAiming(true);
    }

    /// <inheritdoc cref="AimBar.Show"/>
    public void DrawDrag(Vector2 start, Vector2 current, float pull) => aim.Show(start, current, pull);

    /// <summary>Where the arrow would fly.</summary>
    /// <inheritdoc cref="DotBar.Draw"/>
    public void DrawAimDots(ShotTrajectory track, Side side, int count, bool shown) => aimDots.Draw(track, side, count, shown);

    /// <summary>Where the last arrow flew.</summary>
    /// <inheritdoc cref="DotBar.Draw"/>
    public void DrawTrackDots(ShotTrajectory track, Side side, int count)
    {
        if (ShowTrackDots) trackDots.Draw(track, side, count, shown: true);
    }

    /// <summary>The player doesn't aim any more.</summary>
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

    /// <summary>The player has touched the battle itself: what he had opened closes.</summary>
    public override void OnSpaceClick() => CurrentPanel?.OnEmptyClick();

    /// <inheritdoc cref="ArrowsBar.AskForArrow"/>
    public void AskForArrow() => CurrentPanel?.AskForArrow();

    /// <summary>The pause button, or Escape.</summary>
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
            var card = AddText(Object.Rect, TurnTextTop);
            complaintPlate = card.Object.Add(new PlateInfoComplaint(new PageMaker(LevelController.PaperWorld), card));
        }
        complaintPlate.Show();
    }

    /// <summary>Who isn't there must not lose turns. Somebody else who waits can't be kept waiting, though.</summary>
    protected override void OnMinimised()
    {
        bool isTalking = Chat is { IsShown: true };
        if (isTalking) Chat!.Hide();
        isPutAway = IsLoading;
        if (!MultiplayerStuff.HasRemoteOpponent && (isTalking || !IsCovered)) PauseBtnPressed();
    }

    protected override void OnFocusChanged(bool hasFocus) => isPutAway &= !hasFocus;

    protected override void Construct()
    {
        var events = EventSystem.Current;
        Listen(() => events.SendsNavigation = false, () => events.SendsNavigation = true);
        Listen(() => FightBeh.Prepared += Setup, () => FightBeh.Prepared -= Setup);
    }

    protected override void Dispose() { }

    protected override void OnBeforeShow() { }

    /// <summary>Who has put the game away while it was loading isn't there now either.</summary>
    private void OnUncovered()
    {
        if (isPutAway && !IsLoading) OnMinimised();
    }

    /// <summary>Once, when level and archers are there.</summary>
    private void Setup(FightBeh fight)
    {
        var make = new PaperControls(LevelController.PaperWorld);
        if (UIManager.Exists) UIManager.I.World = make.World;
        var ground = AddGround();
        PostBar = new SceneObject("Effects on the eyes", ground).Add<PostEffectViewBar>();
        PostBar.Object.Rect.Stretch();
        Markers = new SceneObject("Markers", ground).Add(new MarkerBar(make));
        Markers.Object.Rect.Stretch();
        BuildAim(make, ground);
        BuildTop(make, ground);
        foreach (var side in fight.Archers)
            for (int i = 0; i < side.Count; i++)
            {
                var panel = panels[side[i]] = new SceneObject($"Panel of {side[i].Location}", ground).Add<PlayerPanel>();
                panel.Setup(side[i], make, timer);
                panel.OffsetArrowsBar(side.Count - 1 - i);
            }
        BuildTexts(make, ground);
        if (MultiplayerStuff.Exists) BuildChat(make, ground);
        Object.Add(new UIOnHardBack { Clicked = PauseBtnPressed, IsForPause = true });
        ListenToBattle();
        Listen(() => UITransitionEffect.TransitionFinished += OnUncovered, () => UITransitionEffect.TransitionFinished -= OnUncovered);
    }

    /// <summary>Fills the window, and counts more units than the window has if that is narrow.</summary>
    private RectTransform AddGround()
    {
        var window = Object.Rect;
        var ground = new SceneObject("Ground", window).Rect;
        Listen(() => window.SizeChanged += Fit, () => window.SizeChanged -= Fit);
        Fit();
        return ground;

        void Fit()
        {
            float scale = MathF.Min(1, window.Width / MinWidth);
            (ground.LocalScale, ground.SizeDelta) = (new(scale, scale, 1), window.Size / scale);
        }
    }

    private void BuildAim(PaperControls make, RectTransform ground)
    {
        trackDots = AddDots("Last shot", Style.Mix(make.World.Tone(4), make.World.Tone(0), 0.35f), make.World.Tone(5));
        aimDots = AddDots("Aim", make.World.Tone(0), make.World.Ink);
        Board = new SceneObject("Board", ground).Rect.Stretch();
        aim = new SceneObject("String", ground).Add(new AimBar { World = make.World });
        aim.Rect.Stretch();

        DotBar AddDots(string name, SKColor face, SKColor edge)
        {
            var look = new Sprite(dotSize, Paint, name);
            var bar = new SceneObject(name, ground).Add(new DotBar(look));
            bar.Object.Rect.Stretch();
            return bar;

            void Paint(SKCanvas canvas)
            {
                using var paper = new Paper(canvas, make.World);
                Arrow.Dot(paper, new(dotSize.X / 2, dotSize.Y / 2), dotSize.X / 2, face, edge);
            }
        }
    }

    private void BuildTop(PaperControls make, RectTransform ground)
    {
        var strip = new SceneObject("Wind", ground).Rect;
        strip.Anchor(0.5f, 1).AnchoredPosition = new(0, -Style.Top - 56);
        wind = strip.Object.Add(new WindBar(make, strip));
        var disc = new SceneObject("Time", strip).Rect;
        timer = disc.Object.Add(new TimerBar(make, disc));

        var pause = make.Button(ground);
        pause.IsNavigable = false;
        pause.Rect.Pivot = Vector2.One;
        pause.Rect.Anchor(1, 1).AnchoredPosition = new(-Style.Side, -Style.Top);
        pause.Rect.SizeDelta = new(Style.Touch);
        make.Paint(pause.Rect, "Sign", static (p, size) => Hud.PauseSign(p, 0, 0)).Rect.Stretch();
        pause.Clicked += PauseBtnPressed;
        pause.Object.Add<ClickSound>();
    }

    private void BuildTexts(PaperControls make, RectTransform ground)
    {
        RectTransform first = AddText(ground, TurnTextTop), last = AddText(ground, FinalTextTop);
        turnText = first.Object.Add(new TurnTextBar(make, first));
        finalText = last.Object.Add(new FinalTextBar(make, last));
    }

    /// <summary>What is said covers the card on which the player chooses his words.</summary>
    private void BuildChat(PaperControls make, RectTransform ground)
    {
        foreach (var (archer, panel) in panels)
            if (panel.Chat is { } button) Chat = ChatPopup.Build(new PageMaker(make.World), ground, archer, button.Object.Rect);
        foreach (var archer in panels.Keys)
        {
            var tail = new SceneObject("Bubble", ground).Rect;
            tail.Object.Add(new ChatRecieveBubble(archer, make, tail));
        }
    }

    private static RectTransform AddText(RectTransform ground, float top)
    {
        var card = new SceneObject("Text", ground).Rect;
        card.Pivot = new(0.5f, 1);
        card.Anchor(0.5f, 1).AnchoredPosition = new(0, -top);
        return card;
    }
}
