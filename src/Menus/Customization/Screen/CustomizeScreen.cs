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
/// The wardrobe: the archer, and beside him all that he could wear. He puts on at once what is picked; what the player doesn't own he only tries on. Among it is the
/// flag, which the player paints here, and what the archer says in battles.
/// </summary>
public sealed class CustomizeScreen : UiScreen, IDraggable, IDropTarget
{
    public const string PageName = "CustomizeScreen";

    private const int FlagPose = 3, HeadPose = 4, BowPose = 5, TalkPose = 6;
    private const float PoseSeconds = 0.36f, TurnSeconds = 0.2f;

    /// <summary>For each unit that he is dragged.</summary>
    private const float TurnDegrees = -0.5f;

    private const float TabGap = 12;

    /// <summary>Up to these steps the tutorial tells the player what to wear and to paint.</summary>
    private const int LastStepWithClothes = 9, LastStepWithFlag = 11;

    private static readonly CustomizeItemType[] looks =
        [CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Sticker, CustomizeItemType.Bow];

    private static readonly CustomizeItemType[] sayings = [CustomizeItemType.Emoji, CustomizeItemType.Phrase];

    private readonly ButtonLock buttons = new();
    private readonly Dictionary<CustomizeItemType, PictureTab> tabs = [];
    private readonly Dictionary<CustomizeItemType, SlotPanelCustomize> places = [];
    private CustomizeWindow window = null!;
    private CustomizeItemType kind = looks[0];
    private IReadOnlyList<int> formerlyWorn = [];
    private IReadOnlyList<StickerPositionData> formerFlag = [];

    private CustomizeScreen() { }

    /// <summary>Another tab is shown.</summary>
    public static event Action<CustomizeWindowType>? WindowChanged;

    /// <summary>What it has tabs for, from the top.</summary>
    public static IReadOnlyList<CustomizeItemType> Kinds { get; } = [.. looks, .. sayings];

    public override string ScreenName => PageName;

    public StickerEditorWindow StickerEditor { get; private set; } = null!;

    /// <summary>For the tutorial: nothing can be pressed but what the player is led to, and nothing taken from the shelf.</summary>
    public bool IsInputLocked { get; private set; }

    internal static FullCustomization Look => ProfileManager.Profile.CustomizationProfile.currentCustomization;

    public static void Build(PageMaker make, UiController pages)
    {
        var page = PageMaker.Screen(pages, PageName);
        page.Object.Add<HitArea>();
        var screen = new CustomizeScreen();
        screen.StickerEditor = StickerEditorWindow.Build(make, page);
        foreach (var kind in Kinds.Where(IsSaid))
        {
            var places = SlotPanelCustomize.Build(make, page, kind);
            places.Changed += () => screen.window.Choose(places.Said);
            screen.places.Add(kind, places);
        }
        make.TopBar(page, "lbl_wardrobe", screen.Leave);
        screen.window = CustomizeWindow.Build(make, screen, page);
        screen.window.Picked += screen.Pick;
        var icons = SettingsProvider.GetGenericCustomizationSettings().CustomizationIcons;
        var side = screen.window.Object.Rect;
        foreach (var kind in Kinds)
        {
            string icon = kind == CustomizeItemType.Sticker ? "Upgrades/Flag" : icons[kind];
            var tab = PictureTab.Build(make, side, $"{kind}", icon, -PictureTab.Size - PictureTab.Shift - TabGap, screen.tabs.Count * PictureTab.Step);
            tab.Clicked += () => screen.OnClick_ItemBtn(WindowOf(kind));
            UIBadge.Build(make, tab.Object.Rect, BadgesManager.Of(kind), corner: 0);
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
        ShowKind(kind);                                     // also if it was open already
    }

    public override void OnClose()
    {
        base.OnClose();
        ArcherMenuModel.I.SetVisible(false);
    }

    /// <summary>Who is dragged turns about himself.</summary>
    public void OnDrag(PointerEvent pointer)
    {
        if (!IsSaid(kind)) ArcherMenuModel.I.Rotate(TurnDegrees * pointer.CanvasDelta.X);
    }

    public void OnEndDrag(PointerEvent pointer) => ArcherMenuModel.I.EndRotation(TurnSeconds);

    /// <summary>A mood or a phrase that was carried.</summary>
    public void OnDrop(PointerEvent pointer) => places.GetValueOrDefault(kind)?.Drop(pointer);

    /// <summary>Changes to another tab.</summary>
    public void OnClick_ItemBtn(CustomizeWindowType tab)
    {
        if (WindowOf(kind) != tab) ShowKind(Kinds.First(kind => WindowOf(kind) == tab));
    }

    /// <summary>All tabs share one.</summary>
    public CustomizeWindow GetRightWindow(CustomizeWindowType tab) => window;

    public void LockInput()
    {
        IsInputLocked = true;
        buttons.Close(Object);
        window.SetScrolling(false);
    }

    public void UnlockInput()
    {
        IsInputLocked = false;
        buttons.Open();
        window.SetScrolling(true);
    }

    /// <summary>Whether the archer says it, instead of wearing it.</summary>
    internal static bool IsSaid(CustomizeItemType kind) => sayings.Contains(kind);

    /// <summary>For moods, or for phrases.</summary>
    internal SlotPanelCustomize GetPlaces(CustomizeItemType kind) => places[kind];

    /// <summary>Puts a sticker from the shelf into the player's hand.</summary>
    /// <param name="pointer">What he takes it with; keys if null.</param>
    internal bool TakeSticker(StickerData sticker, PointerEvent? pointer)
    {
        window.Choose(sticker);
        See(sticker);
        return StickerEditor.AddSticker(sticker.Type, !sticker.IsOwned(), pointer);
    }

    protected override void OnEnabled()
    {
        StickerEditor.Prepare();
        Object.Rect.SizeChanged += TakePlace;
        ProfileManager.NewSkinAdded += ShowNewcomer;
        formerlyWorn = [.. looks.Select(Look.GetWorn)];
        formerFlag = [.. ProfileManager.Profile.StickerPositions];
        ShowKind(kind);
    }

    /// <summary>He keeps on what is his.</summary>
    protected override void OnDisabled()
    {
        Object.Rect.SizeChanged -= TakePlace;
        ProfileManager.NewSkinAdded -= ShowNewcomer;
        StickerEditor.SetOpen(false);
        if (ArcherMenuModel.Exists) ArcherMenuModel.I.DressAsPlayer();
        ReportChanges();
    }

    private static CustomizeWindowType WindowOf(CustomizeItemType kind) => kind == CustomizeItemType.Sticker ? CustomizeWindowType.Flag : Enum.Parse<CustomizeWindowType>($"{kind}");

    private static void See(CustomizationItemData item)
    {
        if (item.BaseState is not { Seen: false } state) return;
        state.Seen = true;
        ProfileManager.NotifyCustomizationChanged();
    }

    private void ReportChanges()
    {
        int step = ProfileManager.Profile.IsTutorCompleted ? int.MaxValue : ProfileManager.Profile.CurrentTutorStep;
        foreach (var (kind, former) in looks.Zip(formerlyWorn))
            if (step > LastStepWithClothes && Look.GetWorn(kind) != former) AnalyticsAggregator.LogSkinChanged(kind, Look.GetWorn(kind));
        if (step > LastStepWithFlag && !ProfileManager.Profile.StickerPositions.SequenceEqual(formerFlag)) AnalyticsAggregator.LogSkinFlagChanged();
    }

    /// <summary>The player has got something while he is here.</summary>
    private void ShowNewcomer(SkinObject skin)
    {
        if (skin.SkinType == kind) window.Show(kind, window.Chosen?.BaseType);
    }

    private void Leave()
    {
        StickerEditor.SetOpen(false);
        ArcherMenuModel.I.DressAsPlayer();
        ArcherMenuModel.I.ChangePose(ArcherMenuModel.Home, PoseSeconds);
        UiController.Close(PageName);
        UiController.Open(BottomMainUI.PageName);
    }

    private void ShowKind(CustomizeItemType shown)
    {
        kind = shown;
        WindowChanged.Raise(WindowOf(kind));
        StickerEditor.SetOpen(kind == CustomizeItemType.Sticker);
        ArcherMenuModel.I.DressAsPlayer();
        TakePlace();
        window.Show(kind, IsSaid(kind) ? null : Look.GetWorn(kind));
        foreach (var (other, panel) in places) panel.Object.SetActive(other == kind);
        foreach (var (other, tab) in tabs) tab.SetChosen(other == kind);
        EventSystem.Current.FirstSelected = tabs[kind].Object;
    }

    private void TakePlace()
    {
        int pose = kind switch { CustomizeItemType.Sticker => FlagPose, CustomizeItemType.Bow => BowPose, _ => IsSaid(kind) ? TalkPose : HeadPose };
        var place = ArcherMenuModel.GetPose(pose);
        ArcherMenuModel.I.ChangePose(pose, pose is FlagPose or TalkPose ? WardrobeStage.Fit(place, Object.Rect.Size) : place, PoseSeconds);
    }

    private void Pick(IconPanel panel)
    {
        var item = panel.Item!;
        if (IsSaid(kind))
        {
            See(item);
            places[kind].Pick(item, panel.Object.Rect);
            return;
        }
        if (item is StickerData sticker)
        {
            if (EventSystem.Current.ShowsFocus) TakeSticker(sticker, null);
            else
            {
                StickerEditor.ValidateOwned();
                See(item);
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
