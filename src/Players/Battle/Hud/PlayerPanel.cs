using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>
/// What the player sees of one archer: his name, health, shield and what has befallen him; and, if the archer is played at this machine, his arrows and all else
/// that can be pressed.
/// </summary>
public sealed class PlayerPanel : UIScript
{
    private const float NameLeft = 120, NameHeight = 40, NameSize = 28;

    /// <summary>Arrows start so far from the side and from the bottom.</summary>
    private const float ArrowsSide = Style.Side + 4, ArrowsBottom = 30;

    /// <summary>Several archers of a side have their bars above each other.</summary>
    private const float BarOffset = 38;

    private const float ZoomTipDelay = 0.5f;

    /// <summary>The button against what one doesn't want to see, and the flag on it.</summary>
    private const float ComplaintSize = 52, ComplaintSign = 26;

    private StatBar stats = null!;
    private EffectsBar effects = null!;
    private TimerBar timer = null!;
    private Label name = null!;
    private AbilityBar? abilities;
    private PlayerPanelKeyInput? keys;
    private bool wantsZoomTip, isFree;

    /// <summary>If there is somebody to talk to, and this is the player.</summary>
    public ChatButton? Chat { get; private set; }

    /// <summary>If he is played at this machine.</summary>
    public ArrowsBar? Arrows { get; private set; }

    /// <inheritdoc cref="Arrows"/>
    public ZoomBtn? Zoom { get; private set; }

    public Archer Archer { get; private set; } = null!;

    /// <summary>It is his turn: keys act on his arrows.</summary>
    public bool IsCurrent { get; set; }

    /// <summary>He can choose arrows now.</summary>
    public bool AreArrowsShown => Arrows is { IsShown: true };

    private bool IsRight => Archer.Side == Side.Right;

    /// <param name="archer">Whose.</param>
    /// <param name="make">Of the battle's world.</param>
    /// <param name="timer">That both players share.</param>
    public void Setup(Archer archer, PaperControls make, TimerBar timer)
    {
        (Archer, this.timer) = (archer, timer);
        Object.Rect.Stretch();
        var card = BuildCard(make);
        stats = card.Object.Add<StatBar>();
        stats.Setup(archer, make);
        effects = new SceneObject("Effects", card).Add(new EffectsBar(make, Object.Rect, IsRight));
        if (archer.Body.ControllerKind == ArcherControllerKind.Input) BuildControls(make);
        ListenTo(archer);
    }

    /// <summary>He has an arrow on his bow and can choose another.</summary>
    public void ShowArrows()
    {
        Arrows?.ShowArrows();
        timer.Show();
        if (!wantsZoomTip) return;
        wantsZoomTip = false;
        RunDelayed(ZoomTipDelay, ShowZoomTip);
    }

    public void ShowTimer() => timer.Show();

    public void HideTimer() => timer.Hide();

    public void HideArrows()
    {
        Arrows?.HideArrows();
        Zoom?.EndTurn();
        Zoom?.HideTip();
        timer.Hide();
    }

    /// <summary>The player looks at the field; his time runs on.</summary>
    public void HideForZoom()
    {
        Arrows?.OnEmptyClick();
        Arrows?.HideArrows();
        Zoom?.HideTip();
    }

    /// <summary>The player has touched the battle itself.</summary>
    public void OnEmptyClick()
    {
        Arrows?.OnEmptyClick();
        Zoom?.OnEmptyClick();
    }

    /// <inheritdoc cref="ArrowsBar.AskForArrow"/>
    public void AskForArrow()
    {
        Zoom?.OnEmptyClick();
        Arrows?.AskForArrow();
    }

    /// <summary>Something has changed between the archers: when he has his next arrow, he is told that he can look from further away.</summary>
    /// <param name="wall">What carries it; null if it moves by itself.</param>
    public void RequestZoomTooltip(TurnedTransporter? wall = null) => wantsZoomTip |= Zoom is not null && (wall is null || wall.Obstacle.IsAlive());

    /// <param name="pinned">It stays open until an arrow is chosen.</param>
    public void OpenArrows(bool pinned) => Arrows?.Open(pinned);

    public void AddArrowType(ArrowTypeLevel stack) => Arrows?.AddArrowType(stack);

    /// <summary>What such an arrow does to the rival has changed.</summary>
    public void RefreshArrowIcon(ArrowheadType type) => Arrows?.RefreshDamageText(type);

    /// <summary>How many arrows of the selected kind are left.</summary>
    public void RefreshSelectedAmount() => Arrows?.RefreshSelectedAmount();

    public void SetSelectedIconAlpha(float alpha) => Arrows?.SetSelectedIconAlpha(alpha);

    public void LockSelectedIcon(bool locked) => Arrows?.LockSelectedIcon(locked);

    /// <summary>While he aims nothing else can be pressed.</summary>
    public void SetAiming(bool aiming)
    {
        LockSelectedIcon(aiming);
        Zoom?.SetAimingLock(aiming);
        Chat?.SetAimingLock(aiming);
    }

    /// <param name="bars">That lie below his.</param>
    public void OffsetArrowsBar(int bars) => Arrows?.Offset(new(0, BarOffset * bars));

    public void RefreshHealth() => stats.Refresh();

    /// <summary>After damage.</summary>
    public void OnHealthChanged(float healthLost, float shieldLost) => stats.OnChange(healthLost, shieldLost);

    public void AddAbility(IAbility ability) => abilities?.AddAbility(ability);

    public void RemoveAbility(IAbility ability) => abilities?.RemoveAbility(ability);

    /// <inheritdoc cref="EffectsBar.AddIcon"/>
    public void AddEffectIcon(EffectSourceType kind, EffectSign sign, float value, string tooltipText, int turnsLeft) => effects.AddIcon(kind, sign, value, tooltipText, turnsLeft);

    public void RemoveEffectIcon(EffectSourceType kind) => effects.DestroyIcon(kind);

    public void UpdateEffectIcon(EffectSourceType kind, int turnsLeft) => effects.UpdateTurnsLeft(kind, turnsLeft);

    public IReadOnlyList<BattleEffectInfo> GetElementTooltipsPostEffect() => effects.Infos;

    public void SetName(string text) => name.Text = text;

    protected override void OnFrame()
    {
        bool wasFree = isFree;
        isFree = IsCurrent && !RoundUI.IsCovered;
        if (isFree && wasFree) keys?.Poll();                    // a button that has closed what lay over it means nothing else
        abilities?.Object.SetActive(AreArrowsShown);            // the other player at this machine has his arrows there
    }

    private void ListenTo(Archer archer)
    {
        var body = archer.Body;
        body.ReadyToShoot += OnReadyToShoot;
        body.ArrowMissed += OnArrowMissed;
        body.ArrowDamageChanged += RefreshArrowIcon;
        body.Dying += HideArrows;
        archer.Hurt += OnHealthChanged;
        archer.HealthSet += RefreshHealth;
        archer.AbilityAdded += AddAbility;
        archer.AbilityRemoved += RemoveAbility;
    }

    private void OnReadyToShoot()
    {
        if (RoundController.I.IsEnded) return;
        if (Archer.IsPlayer) Archer.Body.RunByCondition(static () => RoundController.I.IsMaster, ShowArrows);
        ShowTimer();
    }

    /// <summary>He has to choose another kind.</summary>
    private void OnArrowMissed()
    {
        SetSelectedIconAlpha(0.5f);
        OpenArrows(pinned: true);
        LockSelectedIcon(true);
    }

    private RectTransform BuildCard(PaperControls make)
    {
        var card = new SceneObject("Card", Transform).Rect;
        card.Pivot = new(IsRight ? 1 : 0, 1);
        card.Anchor(card.Pivot.X, 1).AnchoredPosition = new(IsRight ? -RoundUI.RightPanelSide : Style.Side, -Style.Top);
        card.SizeDelta = new(Hud.Wide, Hud.High);
        var figure = Archer.Body.Figure.Wispling;
        make.Paint(card, "Ground", (p, size) => Hud.Panel(p, figure, Archer.PlayerLevel, 0, 0, IsRight), overhang: 50).Rect.Stretch();

        name = make.Text(card, Archer.PlayerName, NameSize, align: IsRight ? SKTextAlign.Right : SKTextAlign.Left);
        (name.IsPlain, name.Wraps, name.HasEllipsis) = (true, false, true);
        bool isStranger = ComplaintPopupInRound.IsAvailable && !Archer.IsPlayer;
        name.Rect.Place(Hud.Mirror(SKRect.Create(NameLeft, 5, Hud.HealthBar(false).Right - NameLeft - (isStranger ? ComplaintSize : 0), NameHeight), IsRight));
        if (isStranger) AddComplaintButton(make, card);
        return card;
    }

    /// <summary>A small flag behind his name.</summary>
    private void AddComplaintButton(PaperControls make, RectTransform card)
    {
        var place = new SceneObject("Complain", card);
        place.Rect.Place(Hud.Mirror(SKRect.Create(Hud.HealthBar(false).Right - ComplaintSize, 0, ComplaintSize, NameHeight + 5), IsRight));
        place.Add<HitArea>();
        var button = place.Add(new Button { IsNavigable = false });
        place.Add<ClickSound>();
        button.Clicked += RoundUI.I.ShowComplaints;
        var flag = make.Icon(place.Rect, Icon.Flag, make.World.Tone(4));
        flag.Rect.SizeDelta = new(ComplaintSign);
    }

    private void BuildControls(PaperControls make)
    {
        var corner = AddCorner("Arrows", IsRight, ArrowsSide, ArrowsBottom);
        var row = new SceneObject("Row", corner).Rect;
        row.SizeDelta = default;
        Arrows = row.Object.Add(new ArrowsBar(this, make, row));

        var look = AddButton("Zoom", 0);
        Zoom = look.Object.Add(new ZoomBtn(this, make, look));
        if (MultiplayerStuff.Exists)
        {
            var talk = AddButton("Chat", 1);
            Chat = talk.Object.Add(new ChatButton(Archer, make, talk));
        }
        abilities = AddButton("Abilities", Chat is null ? 1 : 2).Object.Add(new AbilityBar(Archer, make));
        keys = new(Archer, Arrows, Zoom, abilities);
        foreach (var wall in ObstaclesController.I.Spots.Select(static spot => spot.Transporter).OfType<TurnedTransporter>())
            Listen(() => wall.Moving += RequestZoomTooltip, () => wall.Moving -= RequestZoomTooltip);
        Listen(() => IceWall.Changed += OnIceWallChanged, () => IceWall.Changed -= OnIceWallChanged);
    }

    private void OnIceWallChanged() => RequestZoomTooltip();

    private void ShowZoomTip()
    {
        if (AreArrowsShown && !RoundUI.IsCovered) Zoom!.ShowTip();
    }

    /// <param name="number">From the corner opposite his arrows.</param>
    private RectTransform AddButton(string name, int number)
    {
        var place = AddCorner(name, !IsRight, Style.Side + number * (Style.Touch + 16), ArrowsBottom);
        place.SizeDelta = new(Style.Touch);
        return place;
    }

    private RectTransform AddCorner(string name, bool right, float side, float bottom)
    {
        var corner = new SceneObject(name, Transform).Rect;
        corner.Pivot = new(right ? 1 : 0, 0);
        corner.Anchor(corner.Pivot.X, 0).AnchoredPosition = new(right ? -side : side, bottom);
        corner.SizeDelta = default;
        return corner;
    }
}
