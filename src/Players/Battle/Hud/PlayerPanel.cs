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
/// An archer's HUD panel, with their name, health, shield and status effects. A local player's panel also has the arrow bar and the other
/// controls.
/// </summary>
public sealed class PlayerPanel : UIScript
{
    private const float NameLeft = 120, NameHeight = 40, NameSize = 28;

    /// <summary>Distance from the side of the screen to the arrow bar, in canvas units.</summary>
    private const float ArrowsSideMargin = Style.SideMargin + 4;

    /// <summary>Distance from the bottom of the screen to the arrow bar, in canvas units.</summary>
    private const float ArrowsBottomMargin = 30;

    /// <summary>Vertical distance between the arrow bars of archers on the same side, in canvas units.</summary>
    private const float ArrowsBarSpacing = 38;

    private const float ZoomTipDelay = 0.5f;

    /// <summary>Width and height of the complaint button, in canvas units.</summary>
    private const float ComplaintButtonSize = 52;

    /// <summary>Width and height of the flag icon on the complaint button, in canvas units.</summary>
    private const float ComplaintIconSize = 26;

    private StatBar stats = null!;
    private EffectsBar effects = null!;
    private TimerBar timer = null!;
    private Label name = null!;
    private AbilityBar? abilities;
    private PlayerPanelKeyInput? keys;
    private bool isZoomTipRequested;

    /// <summary>Whether keys and gamepads currently control this panel.</summary>
    private bool takesKeys;

    /// <summary>The chat button, or null if there is nobody to chat with or the archer isn't controlled by a local player.</summary>
    public ChatButton? Chat { get; private set; }

    /// <summary>The arrow bar, or null if the archer isn't controlled by a local player.</summary>
    public ArrowsBar? Arrows { get; private set; }

    /// <summary>The button that zooms out to show the whole play area, or null if the archer isn't controlled by a local player.</summary>
    public ZoomBtn? Zoom { get; private set; }

    public Archer Archer { get; private set; } = null!;

    /// <summary>Whether it is the archer's turn. Keys and gamepads only control the panel of the current archer.</summary>
    public bool IsCurrent { get; set; }

    /// <summary>Whether the arrow bar is visible. Always false if the archer isn't controlled by a local player.</summary>
    public bool AreArrowsShown => Arrows is { IsShown: true };

    private bool IsRight => Archer.Side == Side.Right;

    /// <summary>Creates the panel's controls for an archer.</summary>
    /// <param name="archer">The archer to show.</param>
    /// <param name="make">Factory for the controls.</param>
    /// <param name="timer">The turn timer, which all panels share.</param>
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

    /// <summary>
    /// Shows the arrow bar and the turn timer. If <see cref="RequestZoomTooltip"/> was called, its tooltip follows shortly afterwards.
    /// </summary>
    public void ShowArrows()
    {
        Arrows?.ShowArrows();
        timer.Show();

        if (!isZoomTipRequested) return;
        isZoomTipRequested = false;
        RunDelayed(ZoomTipDelay, ShowZoomTip);
    }

    public void ShowTimer() => timer.Show();

    public void HideTimer() => timer.Hide();

    /// <summary>Hides the arrow bar, the zoom button and the turn timer.</summary>
    public void HideArrows()
    {
        Arrows?.HideArrows();
        Zoom?.EndTurn();
        Zoom?.HideTip();
        timer.Hide();
    }

    /// <summary>Hides the arrow bar when the player zooms out. The turn timer stays visible.</summary>
    public void HideForZoom()
    {
        Arrows?.OnEmptyClick();
        Arrows?.HideArrows();
        Zoom?.HideTip();
    }

    /// <summary>
    /// Called when the player clicks outside the HUD controls. Closes the arrow bar unless it is pinned, and zooms back in to the archer.
    /// </summary>
    public void OnEmptyClick()
    {
        Arrows?.OnEmptyClick();
        Zoom?.OnEmptyClick();
    }

    /// <summary>Prompts the player to choose another arrow type. Called when they try to aim with one that has run out.</summary>
    public void AskForArrow()
    {
        Zoom?.OnEmptyClick();
        Arrows?.AskForArrow();
    }

    /// <summary>
    /// Requests a tooltip that suggests zooming out, because something between the archers has changed. It appears the next time the arrow
    /// bar is shown.
    /// </summary>
    /// <param name="transporter">
    /// The script that moves the obstacle, or null if something else has changed. The request is ignored if the obstacle has been
    /// destroyed.
    /// </param>
    public void RequestZoomTooltip(TurnedTransporter? transporter = null) =>
        isZoomTipRequested |= Zoom is not null && (transporter is null || transporter.Obstacle.IsAlive());

    /// <summary>Opens the arrow bar. Does nothing if there is only one arrow type.</summary>
    /// <param name="pinned">Whether the bar stays open if the player clicks elsewhere.</param>
    public void OpenArrows(bool pinned) => Arrows?.Open(pinned);

    public void AddArrowType(ArrowTypeLevel stack) => Arrows?.AddArrowType(stack);

    /// <summary>Updates the damage number on an arrow type's icon.</summary>
    public void RefreshArrowIcon(ArrowheadType type) => Arrows?.RefreshDamageText(type);

    /// <summary>Updates the arrow count on the selected icon.</summary>
    public void RefreshSelectedAmount() => Arrows?.RefreshSelectedAmount();

    public void SetSelectedIconAlpha(float alpha) => Arrows?.SetSelectedIconAlpha(alpha);

    public void LockSelectedIcon(bool locked) => Arrows?.LockSelectedIcon(locked);

    /// <summary>Sets whether the player is aiming. The other controls are disabled during that time.</summary>
    public void SetAiming(bool aiming)
    {
        LockSelectedIcon(aiming);
        Zoom?.SetAimingLock(aiming);
        Chat?.SetAimingLock(aiming);
    }

    /// <summary>Moves the arrow bar down to make room for the bars of later archers on the same side.</summary>
    /// <param name="laterArchers">Number of archers after this one on the same side.</param>
    public void OffsetArrowsBar(int laterArchers) => Arrows?.Offset(new(0, ArrowsBarSpacing * laterArchers));

    public void RefreshHealth() => stats.Refresh();

    /// <summary>Called after a hit. Updates the health display and briefly shows the lost health and shield points.</summary>
    public void OnHealthChanged(float healthLost, float shieldLost) => stats.OnChange(healthLost, shieldLost);

    public void AddAbility(IAbility ability) => abilities?.AddAbility(ability);

    public void RemoveAbility(IAbility ability) => abilities?.RemoveAbility(ability);

    /// <summary>Adds the icons of a status effect beside or below the panel.</summary>
    /// <inheritdoc cref="EffectsBar.AddIcon"/>
    public void AddEffectIcon(EffectSourceType kind, StatusEffectIcon icon, float value, string tooltipText, int turnsLeft) =>
        effects.AddIcon(kind, icon, value, tooltipText, turnsLeft);

    public void RemoveEffectIcon(EffectSourceType kind) => effects.DestroyIcon(kind);

    public void UpdateEffectIcon(EffectSourceType kind, int turnsLeft) => effects.UpdateTurnsLeft(kind, turnsLeft);

    /// <summary>Returns the icons and descriptions of the archer's status effects, for their tooltip.</summary>
    public IReadOnlyList<BattleEffectInfo> GetElementTooltipsPostEffect() => effects.Infos;

    public void SetName(string text) => name.Text = text;

    protected override void OnFrame()
    {
        bool tookKeys = takesKeys;
        takesKeys = IsCurrent && !RoundUI.IsCovered;

        // The key that has just closed a popup must not also act on this panel.
        if (takesKeys && tookKeys) keys?.Poll();

        // If two players share this computer, the opponent's arrow bar is in this corner during the opponent's turn.
        abilities?.Object.SetActive(AreArrowsShown);
    }

    private void ListenTo(Archer archer)
    {
        var body = archer.Body;
        body.ReadyToShoot += OnReadyToShoot;
        body.ArrowUnavailable += OnArrowUnavailable;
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

    /// <summary>Called when the selected arrow type has run out. Opens the arrow bar to let the player choose another type.</summary>
    private void OnArrowUnavailable()
    {
        SetSelectedIconAlpha(0.5f);
        OpenArrows(pinned: true);
        LockSelectedIcon(true);
    }

    private RectTransform BuildCard(PaperControls make)
    {
        var card = new SceneObject("Card", Transform).Rect;
        card.Pivot = new(IsRight ? 1 : 0, 1);
        card.Anchor(card.Pivot.X, 1).AnchoredPosition = new(IsRight ? -RoundUI.RightPanelMargin : Style.SideMargin, -Style.TopMargin);
        card.SizeDelta = new(Hud.PanelWidth, Hud.PanelHeight);

        var figure = Archer.Body.Figure.Wispling;
        var outfit = figure.Outfit;
        make.Paint(card, "Ground", (p, size) => Hud.Panel(p, figure, outfit, Archer.PlayerLevel, 0, 0, IsRight), overhang: 50).Rect.Stretch();

        name = make.Text(card, Archer.PlayerName, NameSize, align: IsRight ? SKTextAlign.Right : SKTextAlign.Left);
        name.IsPlain = true;
        name.Wraps = false;
        name.HasEllipsis = true;

        bool canReport = ComplaintPopupInRound.IsAvailable && !Archer.IsPlayer;
        float nameWidth = Hud.HealthBar(false).Right - NameLeft - (canReport ? ComplaintButtonSize : 0);
        name.Rect.Place(Hud.Mirror(SKRect.Create(NameLeft, 5, nameWidth, NameHeight), IsRight));

        if (canReport) AddComplaintButton(make, card);
        return card;
    }

    /// <summary>Adds a small flag button next to the opponent's name, for reporting their name or flag.</summary>
    private void AddComplaintButton(PaperControls make, RectTransform card)
    {
        var place = new SceneObject("Complain", card);
        place.Rect.Place(Hud.Mirror(SKRect.Create(Hud.HealthBar(false).Right - ComplaintButtonSize, 0, ComplaintButtonSize, NameHeight + 5), IsRight));
        place.Add<HitArea>();

        var button = place.Add(new Button { IsNavigable = false });
        place.Add<ClickSound>();
        button.Clicked += RoundUI.I.ShowComplaints;

        var flag = make.Icon(place.Rect, Icon.Flag, make.World.Tone(4));
        flag.Rect.SizeDelta = new(ComplaintIconSize);
    }

    private void BuildControls(PaperControls make)
    {
        var corner = AddCornerArea("Arrows", IsRight, ArrowsSideMargin, ArrowsBottomMargin);
        var row = new SceneObject("Row", corner).Rect;
        row.SizeDelta = default;
        Arrows = row.Object.Add(new ArrowsBar(this, make, row));

        var zoomArea = AddButtonArea("Zoom", 0);
        Zoom = zoomArea.Object.Add(new ZoomBtn(this, make, zoomArea));

        if (MultiplayerStuff.Exists)
        {
            var chatArea = AddButtonArea("Chat", 1);
            Chat = chatArea.Object.Add(new ChatButton(Archer, make, chatArea));
        }

        abilities = AddButtonArea("Abilities", Chat is null ? 1 : 2).Object.Add(new AbilityBar(Archer, make));
        keys = new(Archer, Arrows, Zoom, abilities);

        foreach (var transporter in ObstaclesController.I.Spots.Select(static spot => spot.Transporter).OfType<TurnedTransporter>())
            Listen(() => transporter.Moving += RequestZoomTooltip, () => transporter.Moving -= RequestZoomTooltip);
        Listen(() => IceWall.Changed += OnIceWallChanged, () => IceWall.Changed -= OnIceWallChanged);
    }

    private void OnIceWallChanged() => RequestZoomTooltip();

    private void ShowZoomTip()
    {
        if (AreArrowsShown && !RoundUI.IsCovered) Zoom!.ShowTip();
    }

    /// <summary>Adds an empty object for a button in the bottom corner opposite the archer's arrows.</summary>
    /// <param name="name">Name of the object.</param>
    /// <param name="index">Position of the button, counted from the corner and starting at 0.</param>
    private RectTransform AddButtonArea(string name, int index)
    {
        var place = AddCornerArea(name, !IsRight, Style.SideMargin + index * (Style.MinTouchSize + 16), ArrowsBottomMargin);
        place.SizeDelta = new(Style.MinTouchSize);
        return place;
    }

    /// <summary>Adds an object of size zero near a bottom corner of the screen.</summary>
    /// <param name="name">Name of the object.</param>
    /// <param name="right">Whether to use the right corner.</param>
    /// <param name="side">Distance from the side of the screen, in canvas units.</param>
    /// <param name="bottom">Distance from the bottom of the screen, in canvas units.</param>
    private RectTransform AddCornerArea(string name, bool right, float side, float bottom)
    {
        var corner = new SceneObject(name, Transform).Rect;
        corner.Pivot = new(right ? 1 : 0, 0);
        corner.Anchor(corner.Pivot.X, 0).AnchoredPosition = new(right ? -side : side, bottom);
        corner.SizeDelta = default;
        return corner;
    }
}
