using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Customization;

/// <summary>
/// Wardrobe page, where the player dresses the archer, decorates the flag, and chooses emojis and phrases for battles. Owned items are put
/// on as soon as they are picked. Others can only be tried on.
/// </summary>
public sealed class CustomizeScreen : UiScreen, IDraggable, IDropTarget
{
    public const string PageName = "CustomizeScreen";

    private const int FlagPose = 3, HeadPose = 4, BowPose = 5, TalkPose = 6;
    private const float PoseSeconds = 0.36f, TurnSeconds = 0.2f;

    /// <summary>Rotation of the archer per canvas unit of horizontal dragging, in degrees.</summary>
    private const float DegreesPerUnit = -0.5f;

    private const float TabGap = 12;

    /// <summary>
    /// Zero-based index of the last tutorial step about the archer's outfit. Outfit changes are reported to analytics only after this step.
    /// </summary>
    private const int LastOutfitStep = 9;

    /// <summary>
    /// Zero-based index of the last tutorial step about decorating the flag. Flag changes are reported to analytics only after this step.
    /// </summary>
    private const int LastFlagStep = 11;

    private static readonly CustomizeItemType[] appearanceKinds =
        [CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Sticker, CustomizeItemType.Bow];

    private static readonly CustomizeItemType[] chatKinds = [CustomizeItemType.Emoji, CustomizeItemType.Phrase];

    private readonly ButtonLock buttons = new();
    private readonly Dictionary<CustomizeItemType, PictureTab> tabs = [];
    private readonly Dictionary<CustomizeItemType, SlotPanelCustomize> slotPanels = [];
    private CustomizeWindow window = null!;
    private CustomizeItemType kind = appearanceKinds[0];
    private IReadOnlyList<int> wornAtOpening = [];
    private IReadOnlyList<StickerPositionData> flagAtOpening = [];

    private CustomizeScreen() { }

    /// <summary>Raised when a tab of the wardrobe is shown, including when the page opens.</summary>
    public static event Action<CustomizeWindowType>? WindowChanged;

    /// <summary>Item kinds that have a tab, from top to bottom.</summary>
    public static IReadOnlyList<CustomizeItemType> Kinds { get; } = [.. appearanceKinds, .. chatKinds];

    public override string ScreenName => PageName;

    public StickerEditorWindow StickerEditor { get; private set; } = null!;

    /// <summary>
    /// Whether the tutorial has locked the page. Only the back button and the control that the tutorial points at still work, and items
    /// can't be dragged.
    /// </summary>
    public bool IsInputLocked { get; private set; }

    internal static FullCustomization Look => ProfileManager.Profile.CustomizationProfile.currentCustomization;

    public static void Build(PageMaker make, UiController pages)
    {
        var page = PageMaker.Screen(pages, PageName);
        page.Object.Add<HitArea>();
        var screen = new CustomizeScreen();

        screen.StickerEditor = StickerEditorWindow.Build(make, page);
        foreach (var kind in Kinds.Where(IsChatKind))
        {
            var slotPanel = SlotPanelCustomize.Build(make, page, kind);
            slotPanel.Changed += () => screen.window.Choose(slotPanel.SelectedItem);
            screen.slotPanels.Add(kind, slotPanel);
        }

        make.TopBar(page, "lbl_wardrobe", screen.Leave);
        screen.window = CustomizeWindow.Build(make, screen, page);
        screen.window.Picked += screen.Pick;

        var icons = SettingsProvider.GetGenericCustomizationSettings().CustomizationIcons;
        var side = screen.window.Object.Rect;
        foreach (var kind in Kinds)
        {
            string icon = kind == CustomizeItemType.Sticker ? "Upgrades/Flag" : icons[kind];
            var tab = PictureTab.Build(make, side, $"{kind}", icon, -PictureTab.Size - PictureTab.ChosenOffset - TabGap, screen.tabs.Count * PictureTab.Step);
            tab.Clicked += () => screen.OnClick_ItemBtn(GetWindowType(kind));
            UIBadge.Build(make, tab.Object.Rect, BadgesManager.GetBadgeType(kind), corner: 0);
            screen.tabs.Add(kind, tab);
        }

        screen.StickerEditor.BuildHand(page);
        screen.StickerEditor.StickerSelected += sticker => screen.window.Choose(SettingsProvider.GetStickerSettings().GetSticker((StickerType)sticker));
        page.Object.Add(screen);
    }

    public override void OnOpen()
    {
        UIBackground.I.SetBackground(BackgroundKind.Camp);
        ArcherMenuModel.I.SetVisible(true);
        ArcherMenuModel.I.SetPoseImmediately(ArcherMenuModel.Home);
        base.OnOpen();
        ShowKind(kind);                                     // OnEnabled isn't called if the page was already active
    }

    public override void OnClose()
    {
        base.OnClose();
        ArcherMenuModel.I.SetVisible(false);
    }

    /// <summary>Rotates the archer, except on the tabs for emojis and phrases.</summary>
    public void OnDrag(PointerEvent pointer)
    {
        if (!IsChatKind(kind)) ArcherMenuModel.I.Rotate(DegreesPerUnit * pointer.CanvasDelta.X);
    }

    public void OnEndDrag(PointerEvent pointer) => ArcherMenuModel.I.EndRotation(TurnSeconds);

    /// <summary>Called when a dragged emoji or phrase is released anywhere on the page.</summary>
    public void OnDrop(PointerEvent pointer) => slotPanels.GetValueOrDefault(kind)?.Drop(pointer);

    /// <summary>Switches to the given tab, unless it is already shown.</summary>
    public void OnClick_ItemBtn(CustomizeWindowType tab)
    {
        if (GetWindowType(kind) != tab) ShowKind(Kinds.First(kind => GetWindowType(kind) == tab));
    }

    /// <summary>Returns the item list on the right side of the page, which all tabs share.</summary>
    public CustomizeWindow GetRightWindow(CustomizeWindowType tab) => window;

    public void LockInput()
    {
        IsInputLocked = true;
        buttons.Lock(Object);
        window.SetScrolling(false);
    }

    public void UnlockInput()
    {
        IsInputLocked = false;
        buttons.Unlock();
        window.SetScrolling(true);
    }

    /// <summary>Whether items of a kind are for chatting in battle (emojis and phrases) rather than for wearing.</summary>
    internal static bool IsChatKind(CustomizeItemType kind) => chatKinds.Contains(kind);

    /// <summary>Stops marking an item as new.</summary>
    internal static void MarkAsSeen(CustomizationItemData item)
    {
        if (item.BaseState is not { Seen: false } state) return;
        state.Seen = true;
        ProfileManager.NotifyCustomizationChanged();
    }

    /// <summary>Returns the panel with the player's emoji slots or phrase slots.</summary>
    internal SlotPanelCustomize GetSlotPanel(CustomizeItemType kind) => slotPanels[kind];

    /// <summary>
    /// Adds a sticker, which the player then moves onto the flag. Returns false if the flag is full or they are already moving one.
    /// </summary>
    /// <param name="sticker">The sticker to add. If the player doesn't own it, they only preview it.</param>
    /// <param name="pointer">The pointer dragging the sticker, or null if the player moves it with keys or a gamepad.</param>
    internal bool TakeSticker(StickerData sticker, PointerEvent? pointer)
    {
        window.Choose(sticker);
        MarkAsSeen(sticker);
        return StickerEditor.AddSticker(sticker.Type, !sticker.IsOwned(), pointer);
    }

    protected override void OnEnabled()
    {
        StickerEditor.Prepare();
        Object.Rect.SizeChanged += PlaceArcher;
        ProfileManager.NewSkinAdded += OnItemAdded;
        wornAtOpening = [.. appearanceKinds.Select(Look.GetWornItem)];
        flagAtOpening = [.. ProfileManager.Profile.StickerPositions];
        ShowKind(kind);
    }

    protected override void OnDisabled()
    {
        Object.Rect.SizeChanged -= PlaceArcher;
        ProfileManager.NewSkinAdded -= OnItemAdded;
        StickerEditor.SetOpen(false);
        if (ArcherMenuModel.Exists) ArcherMenuModel.I.DressAsPlayer(); // takes off items that were only tried on
        ReportChanges();
    }

    private static CustomizeWindowType GetWindowType(CustomizeItemType kind) =>
        kind == CustomizeItemType.Sticker ? CustomizeWindowType.Flag : Enum.Parse<CustomizeWindowType>($"{kind}");

    private void ReportChanges()
    {
        int step = ProfileManager.Profile.IsTutorCompleted ? int.MaxValue : ProfileManager.Profile.CurrentTutorStep;
        foreach (var (kind, former) in appearanceKinds.Zip(wornAtOpening))
        {
            if (step > LastOutfitStep && Look.GetWornItem(kind) != former)
                AnalyticsAggregator.LogSkinChanged(kind, Look.GetWornItem(kind));
        }
        if (step > LastFlagStep && !ProfileManager.Profile.StickerPositions.SequenceEqual(flagAtOpening))
            AnalyticsAggregator.LogSkinFlagChanged();
    }

    /// <summary>Updates the item list when the player receives an item while the page is open.</summary>
    private void OnItemAdded(SkinObject skin)
    {
        if (skin.SkinType == kind) window.Show(kind, window.ChosenItem?.BaseType);
    }

    private void Leave()
    {
        StickerEditor.SetOpen(false);
        ArcherMenuModel.I.DressAsPlayer();
        ArcherMenuModel.I.ChangePose(ArcherMenuModel.Home, PoseSeconds);
        UiController.Close(PageName);
        EventSystem.Current.Select(null);                   // the confirm key must not press anything here while the page closes
        UiController.Open(BottomMainUI.PageName);
        // The home page only does this itself if it had closed completely.
        EventSystem.Current.FirstSelected = UiController.GetPanel<BottomMainUI>(BottomMainUI.PageName)?.PlayButton.Object;
    }

    private void ShowKind(CustomizeItemType newKind)
    {
        kind = newKind;
        WindowChanged.Raise(GetWindowType(kind));
        StickerEditor.SetOpen(kind == CustomizeItemType.Sticker);
        ArcherMenuModel.I.DressAsPlayer();
        PlaceArcher();
        window.Show(kind, IsChatKind(kind) ? null : Look.GetWornItem(kind));
        foreach (var (other, panel) in slotPanels) panel.Object.SetActive(other == kind);
        foreach (var (other, tab) in tabs) tab.SetChosen(other == kind);
        EventSystem.Current.FirstSelected = tabs[kind].Object;
    }

    private void PlaceArcher()
    {
        int pose = kind switch
        {
            CustomizeItemType.Sticker => FlagPose,
            CustomizeItemType.Bow => BowPose,
            _ when IsChatKind(kind) => TalkPose,
            _ => HeadPose,
        };
        var place = ArcherMenuModel.GetPose(pose);
        if (pose is FlagPose or TalkPose) place = WardrobeStage.ToBackgroundPose(place, Object.Rect.Size);
        ArcherMenuModel.I.ChangePose(pose, place, PoseSeconds);
    }

    private void Pick(IconPanel panel)
    {
        var item = panel.Item!;
        if (IsChatKind(kind))
        {
            MarkAsSeen(item);
            slotPanels[kind].Pick(item, panel.Object.Rect);
            return;
        }

        if (item is StickerData sticker)
        {
            if (EventSystem.Current.ShowsFocus) TakeSticker(sticker, pointer: null);
            else
            {
                StickerEditor.ValidateOwned();
                MarkAsSeen(item);
                window.Choose(item);
            }
            return;
        }

        item.BaseState!.Seen = true;
        if (item.IsOwned())
        {
            Look.SetupByCustomizeType(kind, item.BaseType);
            ProfileManager.AskForSave(withCloud: true);
            ProfileManager.NotifyCustomizationChanged();
        }
        else ArcherMenuModel.I.Wear(Look.With(kind, item.BaseType));
        window.Choose(item);
    }
}
