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
/// The player's plate: his name, and his level in a ring of experience. What it shows may lag behind the profile while experience flies in; every page or popup
/// that opens brings it up to date.
/// </summary>
public sealed class PlayerLevelPanel : SingleUIScript<PlayerLevelPanel>
{
    /// <summary>With a long name it is wider.</summary>
    public const float Width = 330, Height = 104;

    private const float NameLeft = 122, LongestName = 320, Margin = 28;

    private const int Icons = 12;
    private const float FlightTime = 1, WaitBeforeCount = 2, ProgressFillTime = 1.2f, TurnTime = 0.4f;
    private const float RingRadius = 37, RingWidth = 11;

    private readonly Parts parts;
    private int shownExperience, shownLevel;
    private float ringPart;

    private PlayerLevelPanel(Parts parts)
    {
        this.parts = parts;
        (parts.Ring.Drawer, parts.Ring.State) = (DrawRing, () => ringPart);
        parts.Button.Clicked += OpenLevelMap;
    }

    public RectTransform TooltipRoot => parts.Level.Rect;

    /// <summary>The player's strength stands on it too.</summary>
    public StrengthPanel Strength => parts.Strength;

    public static PlayerLevelPanel Build(PageMaker make, RectTransform parent)
    {
        var button = new Button();
        var plate = make.Paper.Paint(parent, "Level", () => button.State, DrawCard, "level plate", overhang: 30);
        plate.IsTarget = true;
        var ring = new SceneObject("Ring", plate.Rect).Add(new Sketch { Drawer = static (_, _) => { } });
        ring.Rect.Place(12, 4, 96, 96);
        var level = make.Paper.Text(ring.Rect, "", 36, align: SKTextAlign.Center);
        level.Wraps = false;
        level.Rect.Stretch(left: 18, right: 18);
        var name = make.Paper.Text(plate.Rect, "");
        (name.Wraps, name.IsPlain) = (false, true);
        name.Rect.Place(NameLeft, 16, Width - NameLeft - Margin, 40);
        var strength = StrengthPanel.Build(make, plate.Rect);
        strength.Object.Rect.Place(NameLeft, 56, Width - NameLeft - Margin, 36);
        plate.Object.Add(button);
        plate.Object.Add<ClickSound>();
        plate.Object.Add(new UITooltipSpot { Content = TooltipContents.Key("lbl_tooltip_IsAvailableLevelReward"), Direction = TooltipDirection.Left });
        plate.Object.Add(new ConditionTooltipListener { Condition = TooltipCondition.IsAvailableLevelReward, Screen = BottomMainUI.PageName, ResetScreen = LevelMapPopup.PageName });
        return plate.Object.Add(new PlayerLevelPanel(new(button, ring, level, name, strength, make.Paper.Badge(plate.Rect, news: true))));

        static void DrawCard(Paper p, Vector2 size, ControlState state)
        {
            float show = CardParts.Show(state);
            CardParts.Card(p, Box(0, Style.Strip - show, size.X, size.Y, Style.Round), Team.You.Color, show);
        }
    }

    /// <summary>Shows how it was before the player got so much experience, which the profile has already.</summary>
    public void ShowBefore(int amount)
    {
        StopAllRoutines();
        shownExperience = Math.Max(0, ProfileManager.Profile.PlayerExp - amount);
        shownLevel = ProfileManager.Profile.PlayerLevel;
        while (shownLevel > 1 && shownExperience < ProfileManager.GetTotalExpForLevel(shownLevel)) shownLevel--;
        UpdateView();
    }

    /// <summary>Lets experience fly in, and counts from what is shown to what the player has. New players don't see it yet, and nothing flies.</summary>
    /// <param name="from">A place in the world.</param>
    public void PlayExpAnimation(Vector3 from, int amount)
    {
        StopAllRoutines();
        if (Object.IsActive) StartRoutine(ExpFlyRoutine(from, amount));
    }

    public void SyncWithProfile()
    {
        StopAllRoutines();
        (shownExperience, shownLevel) = (ProfileManager.Profile.PlayerExp, ProfileManager.Profile.PlayerLevel);
        UpdateView();
    }

    public void SetPlayerName(string name)
    {
        parts.Name.Text = name;
        float width = Math.Clamp(parts.Name.PreferredWidth, Width - NameLeft - Margin, LongestName);
        parts.Name.Rect.SetWidth(width);
        Object.Rect.SetWidth(NameLeft + width + Margin);
    }

    protected override void Construct() { }

    protected override void Dispose() { }

    protected override void OnEnabled()
    {
        UIPooldObjects.Covered += SyncWithProfile;
        ProfileManager.CheckLevelUp();
        SetPlayerName(ProfileManager.Profile.PlayerName);
        SyncWithProfile();
    }

    protected override void OnDisabled()
    {
        UIPooldObjects.Covered -= SyncWithProfile;
    }

    private static void OpenLevelMap() => UITransitionEffect.I.PlayTransition(static () => UiController.ChangeScreen(LevelMapPopup.PageName));

    private void UpdateView()
    {
        int from = ProfileManager.GetTotalExpForLevel(shownLevel), to = ProfileManager.GetTotalExpForLevel(shownLevel + 1);
        ringPart = to > from ? ((shownExperience - from) / (float)(to - from)).Saturate() : 1;
        parts.Level.Text = NumberFormatHelper.Format(shownLevel);
        parts.Rewards.Show(ProfileManager.Profile.PlayerLevel - ProfileManager.Profile.PlayerLevelReward);
    }

    private IEnumerator ExpFlyRoutine(Vector3 from, int amount)
    {
        SoundManager.PlaySound("ExpIncrease");
        UIPooldObjects.I.FlyResources(Sprites.Get("Flying/Experience"), Icons, amount, from, parts.Level.Rect, FlightTime);
        yield return Wait.Seconds(WaitBeforeCount);
        int start = shownExperience, target = ProfileManager.Profile.PlayerExp;
        for (float time = 0; time < ProgressFillTime;)
        {
            time += Time.Delta;
            shownExperience = start + (int)((target - start) * (time / ProgressFillTime).Saturate());
            if (shownLevel < ProfileManager.Profile.PlayerLevel && shownExperience >= ProfileManager.GetTotalExpForLevel(shownLevel + 1)) ShowLevelUp();
            UpdateView();
            yield return null;
        }
        SyncWithProfile();
    }

    /// <summary>The number turns over to the next one.</summary>
    private void ShowLevelUp()
    {
        shownLevel++;
        parts.Level.Transform.LocalAngle = 0;
        parts.Level.Transform.TurnTo(360, TurnTime);
    }

    private void DrawRing(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, PaperWorld.Camp);
        var middle = P(size.X / 2, size.Y / 2);
        paper.Arc(middle, RingRadius, RingWidth, 1, CardParts.Faint(paper));
        if (ringPart > 0) paper.Arc(middle, RingRadius, RingWidth, ringPart, Style.Gold);
    }

    private sealed record Parts(Button Button, Sketch Ring, Label Level, Label Name, StrengthPanel Strength, PaperBadge Rewards);
}
