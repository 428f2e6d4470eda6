using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using Tamsel.UI;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Menus;

/// <summary>
/// Panel with the player's name, strength and level, and a ring that shows the progress to the next level. While an animation adds newly
/// gained experience, the panel lags behind the profile. It catches up as soon as another page or popup opens.
/// </summary>
public sealed class PlayerLevelPanel : SingleUIScript<PlayerLevelPanel>
{
    /// <summary>Default panel size, in canvas units. Long names make the panel wider.</summary>
    public const float Width = 330, Height = 104;

    private const float NameLeft = 122, MaxNameWidth = 320, Margin = 28;

    private const int IconCount = 12;
    private const float FlightTime = 1, WaitBeforeCount = 2, ProgressFillTime = 1.2f, TurnTime = 0.4f;
    private const float RingRadius = 37, RingWidth = 11;

    private readonly Parts parts;
    private int shownExperience, shownLevel;
    private float ringFraction;

    private PlayerLevelPanel(Parts parts)
    {
        this.parts = parts;
        parts.Ring.Drawer = DrawRing;
        parts.Ring.State = () => ringFraction;
        parts.Button.Clicked += OpenLevelMap;
    }

    public RectTransform TooltipRoot => parts.Level.Rect;

    public StrengthPanel Strength => parts.Strength;

    public static PlayerLevelPanel Build(PageMaker make, RectTransform parent)
    {
        var button = new Button();
        var panel = make.Paper.Paint(parent, "Level", () => button.State, DrawCard, "level plate", overhang: 30);
        panel.IsPointerTarget = true;

        var ring = new SceneObject("Ring", panel.Rect).Add(new Sketch { Drawer = static (_, _) => { } });
        ring.Rect.Place(12, 4, 96, 96);
        var level = make.Paper.Text(ring.Rect, "", 36, align: SKTextAlign.Center);
        level.Wraps = false;
        level.Rect.Stretch(left: 18, right: 18);

        var name = make.Paper.Text(panel.Rect, "");
        name.Wraps = false;
        name.IsPlain = true;
        name.Rect.Place(NameLeft, 16, Width - NameLeft - Margin, 40);
        var strength = StrengthPanel.Build(make, panel.Rect);
        strength.Object.Rect.Place(NameLeft, 56, Width - NameLeft - Margin, 36);

        panel.Object.Add(button);
        panel.Object.Add<ClickSound>();
        panel.Object.Add(new UITooltipSpot { Content = TooltipContents.Key("lbl_tooltip_IsAvailableLevelReward"), Direction = TooltipDirection.Left });
        panel.Object.Add(new ConditionTooltipListener
        {
            Condition = TooltipCondition.IsAvailableLevelReward, Screen = BottomMainUI.PageName, ResetScreen = LevelMapPopup.PageName,
        });
        return panel.Object.Add(new PlayerLevelPanel(new(button, ring, level, name, strength, make.Paper.Badge(panel.Rect, isHighlighted: true))));

        static void DrawCard(Paper p, Vector2 size, ControlState state)
        {
            float show = CardParts.GetStripHeight(state);
            CardParts.Card(p, Box(0, Style.StripHeight - show, size.X, size.Y, Style.CornerRadius), Team.You.Color, show);
        }
    }

    /// <summary>
    /// Shows the level and experience that the player had before gaining the given amount of experience. Call this before
    /// <see cref="PlayExpAnimation"/>.
    /// </summary>
    public void ShowPreviousProgress(int amount)
    {
        StopAllRoutines();
        shownExperience = Math.Max(0, ProfileManager.Profile.PlayerExp - amount);
        shownLevel = ProfileManager.Profile.PlayerLevel;
        while (shownLevel > 1 && shownExperience < ProfileManager.GetTotalExpForLevel(shownLevel)) shownLevel--;
        UpdateView();
    }

    /// <summary>
    /// Animates gained experience flying to the panel, then counts up to the values in the profile. Does nothing while the panel is hidden,
    /// as it is for new players.
    /// </summary>
    /// <param name="from">Start position in canvas world space.</param>
    /// <param name="amount">The gained experience, shown as a number at the start of the flight.</param>
    public void PlayExpAnimation(Vector3 from, int amount)
    {
        StopAllRoutines();
        if (Object.IsActive) StartRoutine(ExpFlyRoutine(from, amount));
    }

    public void SyncWithProfile()
    {
        StopAllRoutines();
        shownExperience = ProfileManager.Profile.PlayerExp;
        shownLevel = ProfileManager.Profile.PlayerLevel;
        UpdateView();
    }

    public void SetPlayerName(string name)
    {
        parts.Name.Text = name;
        float width = Math.Clamp(parts.Name.PreferredWidth, Width - NameLeft - Margin, MaxNameWidth);
        parts.Name.Rect.SetWidth(width);
        Object.Rect.SetWidth(NameLeft + width + Margin);
    }

    protected override void Construct() { }

    protected override void Dispose() { }

    protected override void OnEnabled()
    {
        UIPooldObjects.FlightsCancelled += SyncWithProfile;
        ProfileManager.CheckLevelUp();
        SetPlayerName(ProfileManager.Profile.PlayerName);
        SyncWithProfile();
    }

    protected override void OnDisabled()
    {
        UIPooldObjects.FlightsCancelled -= SyncWithProfile;
    }

    private static void OpenLevelMap() => UITransitionEffect.I.PlayTransition(static () => UiController.ChangeScreen(LevelMapPopup.PageName));

    private void UpdateView()
    {
        int levelStart = ProfileManager.GetTotalExpForLevel(shownLevel);
        int levelEnd = ProfileManager.GetTotalExpForLevel(shownLevel + 1);
        ringFraction = levelEnd > levelStart ? ((shownExperience - levelStart) / (float)(levelEnd - levelStart)).Saturate() : 1;
        parts.Level.Text = NumberFormatHelper.Format(shownLevel);
        parts.Rewards.Show(ProfileManager.Profile.PlayerLevel - ProfileManager.Profile.PlayerLevelReward);
    }

    private IEnumerator ExpFlyRoutine(Vector3 from, int amount)
    {
        SoundManager.PlaySound("ExpIncrease");
        UIPooldObjects.I.FlyResources(Sprites.Get("Flying/Experience"), IconCount, amount, from, parts.Level.Rect, FlightTime);
        yield return Wait.Seconds(WaitBeforeCount);

        int start = shownExperience;
        int target = ProfileManager.Profile.PlayerExp;
        for (float time = 0; time < ProgressFillTime;)
        {
            time += Time.Delta;
            shownExperience = start + (int)((target - start) * (time / ProgressFillTime).Saturate());
            if (shownLevel < ProfileManager.Profile.PlayerLevel && shownExperience >= ProfileManager.GetTotalExpForLevel(shownLevel + 1))
                ShowLevelUp();
            UpdateView();
            yield return null;
        }

        SyncWithProfile();
    }

    /// <summary>Increases the displayed level by one and spins the number once.</summary>
    private void ShowLevelUp()
    {
        shownLevel++;
        parts.Level.Transform.LocalAngle = 0;
        parts.Level.Transform.TurnTo(360, TurnTime);
    }

    private void DrawRing(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, PaperWorld.Camp);
        var centre = P(size.X / 2, size.Y / 2);
        paper.Arc(centre, RingRadius, RingWidth, 1, CardParts.GetDisabledColor(paper));
        if (ringFraction > 0) paper.Arc(centre, RingRadius, RingWidth, ringFraction, Style.Gold);
    }

    private sealed record Parts(Button Button, Sketch Ring, Label Level, Label Name, StrengthPanel Strength, PaperBadge Rewards);
}
