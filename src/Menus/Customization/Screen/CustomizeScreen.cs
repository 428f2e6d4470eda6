using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Customization;

/// <summary>
/// The wardrobe: the archer, and beside him all that he could wear. He puts on at once what is picked; what the player doesn't own he only tries on. Among it is the
/// flag, which the player paints here.
/// </summary>
public sealed class CustomizeScreen : UiScreen, IDraggable
{
    public const string PageName = "CustomizeScreen";

    /// <summary>What it has tabs for, from the top.</summary>
    public static readonly IReadOnlyList<CustomizeItemType> Kinds =
        [CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Sticker, CustomizeItemType.Bow];

    private const int FlagPose = 3, HeadPose = 4, BowPose = 5;
    private const float PoseSeconds = 0.36f, TurnSeconds = 0.2f;

    /// <summary>For each unit that he is dragged.</summary>
    private const float TurnDegrees = -0.5f;

    private const float TabGap = 12;

    private readonly ButtonLock buttons = new();
    private IReadOnlyList<PictureTab> tabs = [];
    private CustomizeWindow window = null!;
    private CustomizeItemType kind = Kinds[0];

    private CustomizeScreen() { }

    /// <summary>Another tab is shown.</summary>
    public static event Action<CustomizeWindowType>? WindowChanged;

    public override string ScreenName => PageName;

    public StickerEditorWindow StickerEditor { get; private set; } = null!;

    /// <summary>For the tutorial: nothing can be pressed, and of the stickers only <see cref="TutorialStickerPanel"/> can be taken.</summary>
    public bool IsInputLocked { get; private set; }

    /// <inheritdoc cref="IsInputLocked"/>
    public StickerIconPanel? TutorialStickerPanel { get; set; }

    internal static FullCustomization Look => ProfileManager.Profile.CustomizationProfile.currentCustomization;

    public static void Build(PageMaker make, UiController pages)
    {
        var page = PageMaker.Screen(pages, PageName);
        page.Object.Add<HitArea>();
        var screen = new CustomizeScreen();
        screen.StickerEditor = StickerEditorWindow.Build(make, page);
        make.TopBar(page, "lbl_wardrobe", screen.Leave);
        screen.window = CustomizeWindow.Build(make, screen, page);
        screen.window.Picked += screen.Pick;
        var icons = SettingsProvider.GetGenericCustomizationSettings().CustomizationIcons;
        var side = screen.window.Object.Rect;
        screen.tabs = [.. Kinds.Select((kind, i) =>
        {
            string icon = kind == CustomizeItemType.Sticker ? "Upgrades/Flag" : icons[kind];
            var tab = PictureTab.Build(make, side, $"{kind}", icon, -PictureTab.Size - PictureTab.Shift - TabGap, i * PictureTab.Step);
            tab.Clicked += () => screen.OnClick_ItemBtn(WindowOf(kind));
            UIBadge.Build(make, tab.Object.Rect, BadgesManager.Of(kind), corner: 0);
            return tab;
        })];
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
    public void OnDrag(PointerEvent pointer) => ArcherMenuModel.I.Rotate(TurnDegrees * pointer.CanvasDelta.X);

    public void OnEndDrag(PointerEvent pointer) => ArcherMenuModel.I.EndRotation(TurnSeconds);

    /// <summary>Changes to another tab.</summary>
    public void OnClick_ItemBtn(CustomizeWindowType tab)
    {
        if (WindowOf(kind) != tab) ShowKind(Kinds.First(kind => WindowOf(kind) == tab));
    }

    /// <summary>All tabs share one.</summary>
    public CustomizeWindow GetRightWindow(CustomizeWindowType tab) => window;

    public void LockInput()
    {
        (IsInputLocked, TutorialStickerPanel) = (true, null);
        buttons.Close(Object);
        window.SetScrolling(false);
    }

    public void UnlockInput()
    {
        IsInputLocked = false;
        buttons.Open();
        window.SetScrolling(true);
    }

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
        ShowKind(kind);
    }

    /// <summary>He keeps on what is his.</summary>
    protected override void OnDisabled()
    {
        Object.Rect.SizeChanged -= TakePlace;
        StickerEditor.SetOpen(false);
        if (ArcherMenuModel.Exists) ArcherMenuModel.I.DressAsPlayer();
    }

    private static CustomizeWindowType WindowOf(CustomizeItemType kind) => kind == CustomizeItemType.Sticker ? CustomizeWindowType.Flag : Enum.Parse<CustomizeWindowType>($"{kind}");

    private static void See(CustomizationItemData item)
    {
        if (item.BaseState is not { Seen: false } state) return;
        state.Seen = true;
        ProfileManager.NotifyCustomizationChanged();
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
        window.Show(kind, kind == CustomizeItemType.Sticker ? 0 : Look.GetWorn(kind));
        for (int i = 0; i < Kinds.Count; i++) tabs[i].SetChosen(Kinds[i] == kind);
    }

    private void TakePlace()
    {
        int pose = kind switch { CustomizeItemType.Sticker => FlagPose, CustomizeItemType.Bow => BowPose, _ => HeadPose };
        var place = ArcherMenuModel.GetPose(pose);
        ArcherMenuModel.I.ChangePose(pose, pose == FlagPose ? WardrobeStage.Fit(place, Object.Rect.Size) : place, PoseSeconds);
    }

    private void Pick(CustomizationItemData item)
    {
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
            ProfileManager.NotifyCustomizationChanged();
        }
        else ArcherMenuModel.I.Wear(Look.With(kind, item.BaseType));
        window.Choose(item);
    }
}
