using System.Numerics;
using Kelthorn.App;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>
/// The daily rewards calendar. Players can claim one reward per day in a fixed order, and don't lose any by missing a day. Each player can
/// complete the calendar only once.
/// </summary>
public sealed class ScheduleEventOverlayPopup : StandardOverlayPopup
{
    private const int NumberOfLevelsForExperiencedConfig = 10;
    private const string NewPlayerSettings = "Meta/Events/NewbieScheduleEventResourceSettings";
    private const string ExperiencedPlayerSettings = "Meta/Events/ExperiencedScheduleEventResourceSettings";
    private const float Width = 1240, WindowHeight = 560, Edge = 28, Gap = 24, HighlightWidth = 300, Round = 18;

    private readonly PageMaker make;
    private readonly Parts parts;

    private ScheduleEventOverlayPopup(PageMaker make, PopupFrame frame, Parts parts) : base(frame)
    {
        (this.make, this.parts) = (make, parts);
        frame.Closed = Close;
    }

    public static event Action<bool>? CanTakeChanged;

    /// <summary>Raised when the player has claimed the final reward.</summary>
    public static event Action? EventFinished;

    /// <summary>Raised when the player clicks a day whose reward can't be claimed yet.</summary>
    public event Action<ScheduleEventItemState>? ItemClicked;

    /// <summary>Whether the calendar still has unclaimed rewards.</summary>
    public static bool IsEventActive { get; private set; } = true;

    /// <summary>Whether the player can claim a reward today.</summary>
    public static bool CanTake { get; private set; }

    private static ScheduleEvents SavedProgress => ProfileManager.Profile.ScheduleEventsData;

    public static ScheduleEventOverlayPopup Build(PageMaker make, Transform? parent)
    {
        var frame = PopupFrame.Build(make, (RectTransform)parent!, "ScheduleEvent", "", Width);
        var line = new SceneObject("Line", frame.Card).Rect;
        line.Object.Add(new HorizontalLayout { Spacing = 40, Alignment = new(0, 0.5f) });
        var description = make.MultilineText(line, "");
        description.Object.Add(new LayoutElement { FlexWeight = 1, CanShrink = true });
        var dayCounter = make.Paper.Text(line, "");
        dayCounter.Wraps = false;

        var window = new SceneObject("Days", frame.Card).Rect;
        window.Object.Add(new LayoutElement { PreferredHeight = WindowHeight });
        var view = new SceneObject("View", window);
        view.Add(new Mask { CornerRadius = Round });
        var background = new SceneObject("Background", view.Rect.Stretch()).Add(new Image { IsPointerTarget = false, KeepsAspectRatio = false });
        background.Rect.Stretch();
        var days = new SceneObject("Group", window).Rect.Stretch();

        var popup = frame.Object.Add(new ScheduleEventOverlayPopup(make, frame, new(frame.Title, description, dayCounter, background, days)));
        frame.Object.Add(new ScheduleEventOverlayPopupObserver(frame.Object.Add(new UITooltipSpot { Content = TooltipContents.Key("lbl_calendar_later") })));
        return popup;
    }

    /// <summary>Opens the calendar. Called by its button on the home page.</summary>
    public static void OnShowScheduleEventPopup()
    {
        OverlayPopupController.I.ShowPopup(OverlayPopupType.ScheduleEvent);
        AnalyticsAggregator.LogUiTestResult(MenuButtonClickId.daily_reward);
    }

    /// <summary>Updates <see cref="IsEventActive"/> and <see cref="CanTake"/>. Call this when the date changes.</summary>
    public static void Refresh()
    {
        SavedProgress.ClampToNow(TimeManager.UtcNow);
        bool wasActive = IsEventActive;
        IsEventActive = SavedProgress.IsActive();
        SetCanTake(SavedProgress.CanTake(TimeManager.UtcNow));
        if (wasActive && !IsEventActive) EventFinished.Raise();
    }

    public static void SetCanTake(bool canTake)
    {
        if (canTake == CanTake) return;
        CanTake = canTake;
        CanTakeChanged.Raise(canTake);
    }

    public override void Show()
    {
        Rebuild();
        base.Show();
    }

    /// <summary>Recreates the cards of all days to match the player's current progress.</summary>
    public void Rebuild()
    {
        foreach (var oldCard in parts.Days.Children.ToArray()) oldCard.Object.DestroyNow();
        Refresh();
        var calendar = SavedProgress.GetSettings() ?? ChooseCalendar();

        int taken = SavedProgress.Schedule.Count, count = calendar.Items.Count;
        LocalizationItem.Set(parts.Title, calendar.TitleLocCode);
        LocalizationItem.Set(parts.Description, calendar.DescriptionLocCode);
        string day = Localization.Get(calendar.DefaultTitleForItemsLocCode);
        parts.DayCounter.Text = $"{string.Format(day, Math.Min(taken + 1, count))} {Localization.Get("lbl_loc_of")} {count}";
        parts.Background.Sprite = Sprites.Get(calendar.BackGroundImage);

        int smallCount = calendar.Items.Count(static item => !item.IsHighlight), columns = (smallCount + 1) / 2;
        float height = WindowHeight - 2 * Edge;
        float width = (Width - 80 - 2 * Edge - (count - smallCount) * (HighlightWidth + Gap) - (columns - 1) * Gap) / columns;
        var small = new Vector2(width, (height - Gap) / 2);
        int smallIndex = 0, highlightIndex = 0;
        for (int i = 0; i < count; i++)
        {
            var data = calendar.Items[i];
            string title = data.CustomTitleLocCode == "" ? day : Localization.Get(data.CustomTitleLocCode);
            var size = data.IsHighlight ? new(HighlightWidth, height) : small;
            var item = ScheduleEventItem.Build(make, parts.Days, data, title, i + 1, isTaken: i < taken, canTake: i == taken && CanTake, size);
            var (column, row) = data.IsHighlight ? (0, 0) : (smallIndex % columns, smallIndex++ / columns);
            float x = data.IsHighlight ? columns * (width + Gap) + highlightIndex++ * (HighlightWidth + Gap) : column * (width + Gap);
            item.Object.Rect.Place(Edge + x, Edge + row * (small.Y + Gap), size.X, size.Y);

            item.Clicked += OnItemClicked;
            item.ResourceTaken += (resource, amount) =>
                Complete(new ResourceRewardData(resource, amount, data.Rarity) { Source = ResourceGainSource.ScheduleEventPopup });
            item.BowTaken += bow => Complete(CustomizeItemType.Bow, (int)bow);
            item.HatTaken += hat => Complete(CustomizeItemType.Hat, (int)hat);
            item.StickerTaken += sticker => Complete(CustomizeItemType.Sticker, (int)sticker);
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(() => CanTakeChanged += OnCanTakeChanged, () => CanTakeChanged -= OnCanTakeChanged);
    }

    /// <summary>
    /// Chooses a calendar for new or experienced players, based on the player's level. The player then keeps this calendar.
    /// </summary>
    private static ScheduleEventResourceSettings ChooseCalendar()
    {
        SavedProgress.ConfigName = ProfileManager.Profile.PlayerLevel < NumberOfLevelsForExperiencedConfig ? NewPlayerSettings : ExperiencedPlayerSettings;
        ProfileManager.AskForSave(withCloud: true);
        return SavedProgress.GetSettings()!;
    }

    /// <summary>Makes the next reward available if midnight passes while the calendar is open.</summary>
    private void OnCanTakeChanged(bool canTake)
    {
        if (canTake && IsShown) Rebuild();
    }

    private void OnItemClicked(ScheduleEventItemState day)
    {
        if (day is { IsTaken: false, CanTake: false }) ItemClicked?.Invoke(day);
    }

    private void Complete(CustomizeItemType kind, int itemId) =>
        Complete(new CustomizeRewardData(kind, itemId) { Source = ResourceGainSource.ScheduleEventPopup });

    /// <summary>
    /// Gives the player the reward and shows it. A player who already owns the item receives dust instead. The reward and the calendar
    /// progress are saved together.
    /// </summary>
    private void Complete(IRewardItem reward)
    {
        if (!IsShown) return;
        Close();
        var granted = RewardLedger.Grant([reward], static () => SavedProgress.Schedule.Add(TimeManager.UtcNow));
        Refresh();

        if (granted is [{ DuplicateReward: null, Item: var present } only] && UiController.GetPanel<QuestsRewardPopup>(QuestsRewardPopup.PageName) is { } popup)
        {
            var (type, name) = present is CustomizeRewardData item
                ? (GetKind(item), present.RibbonText)
                : (present.TypeText, $"× {NumberFormatHelper.Format(present.Count)}");
            QuestsRewardPopup.Init(Sprites.Get(present.Icon), type, name, ShowAgain);
            UiController.Open(QuestsRewardPopup.PageName);
            ExtraLayerUI.I.PlayAddAnimation(only, popup.PicturePosition, hidesAfterwards: false);
        }
        else ReceiveRewardPopup.ShowRewards(granted, ShowAgain);
    }

    private static string GetKind(CustomizeRewardData reward) =>
        reward.Item == CustomizeItemType.Bow ? Localization.Get("rwrd_newbow") : reward.Data.GetLocalizedKind();

    private static void ShowAgain()
    {
        if (IsEventActive) OverlayPopupController.I.ShowPopup(OverlayPopupType.ScheduleEvent);
    }

    private sealed record Parts(Label Title, Label Description, Label DayCounter, Image Background, RectTransform Days);
}
