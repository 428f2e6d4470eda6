using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>
/// A card on the arena page, for an arena, training or the two-player mode. Shows the cost and rewards of a battle and has a button to
/// start it.
/// </summary>
public sealed class UIArenaInfoPanel : Script
{
    public const float Width = 432, Height = 712;

    private const float BadgeShift = 44, BadgeScale = 1.3f, ToMapTextSize = 26, FadedAlpha = 0.4f;

    /// <summary>Player level that unlocks training and the two-player mode.</summary>
    private const int OtherModesLevel = 2;

    private readonly ArenaRewardSettings settings;
    private readonly Parts parts;

    private UIArenaInfoPanel(int arena, ArenaRewardSettings settings, Parts parts)
    {
        (Arena, this.settings, this.parts) = (arena, settings, parts);
        parts.Battle.Clicked += Begin;
        parts.ToMap.Clicked += static () => UITransitionEffect.I.PlayTransition(static () => UiController.ChangeScreen(LevelMapPopup.PageName));
        parts.ByCode.Clicked += static () => UiController.Open(InviteBattleFriendPopup.PageName);
        Listen(() => BattlePassProfile.TokenUpdate += ShowSeason, () => BattlePassProfile.TokenUpdate -= ShowSeason);
    }

    public static event Action? BattleClicked;

    /// <summary>Arena ID on the arena page: 1 or higher for an arena, 0 for training, and -1 for the two-player mode.</summary>
    public int Arena { get; }

    /// <summary>
    /// The control that receives keyboard and gamepad focus on this card. Locked cards have one too, so that the player can move past them.
    /// </summary>
    public Selectable FocusTarget
    {
        get
        {
            if (parts.Battle.Object.ActiveSelf) return parts.Battle;
            return parts.ToMap.Object.ActiveSelf ? parts.ToMap : parts.LockedButton;
        }
    }

    /// <summary>Whether this card's arena or mode is unlocked, so that the player can start a battle.</summary>
    public bool IsOpen => parts.Battle.Object.ActiveSelf;

    public PaperWorld World => parts.World;

    public static UIArenaInfoPanel Build(RectTransform row, int arena)
    {
        bool isNumbered = arena > GlobalValues.TrainingArenaId;
        var settings = isNumbered ? SettingsProvider.GetArenaRewardSettings(arena) : SettingsProvider.GetOtherArenaSettings(arena);
        string name = settings.IconSprite.Split('/')[^1];
        var world = GamePictures.WorldOf(name).World;
        var make = new PageMaker(world);

        var place = new SceneObject(name, row);
        place.Rect.SizeDelta = new(Width, Height);
        var card = make.Paper.Card(place.Rect, stripHeight: 10);
        card.SizeDelta = new(Width, Height);

        var window = new SceneObject("View", card).Add(new Image { Sprite = Sprites.Get(settings.IconSprite), IsPointerTarget = false });
        window.Rect.Place(18, 18, ArenaView.Width, ArenaView.Height);
        var brambles = make.Paper.Paint(
            window.Rect, "Lock", static (p, size) => ArenaView.DrawLocked(p, Shape.Box(0, 0, size.X, size.Y, 12)), "brambles", overhang: 0);
        brambles.Rect.Stretch();
        make.Text(card, settings.ArenaName, 40, align: SKTextAlign.Center).Rect.Place(24, 396, Width - 48, 52);

        var (season, names) = ((CanvasGroup?)null, (IReadOnlyList<Label>)[]);
        if (isNumbered)
        {
            make.Paper.Badge(card, $"{arena}").Object.Rect.Anchor(0.5f, 1).AnchoredPosition = new(0, -370);
            (season, names) = ArenaFacts.Build(make, card, settings);
        }
        else
        {
            var text = new SceneObject("Text", card).Rect.Place(36, 456, Width - 72, 132);
            text.Object.Add(new VerticalLayout { Spacing = 8, Stretches = true });
            make.MultilineText(text, $"lbl_arena_{name}_text", 23, SKTextAlign.Center);
            if (arena == GlobalValues.FriendOfflineArenaId)
            {
                string codeKey = ClientSettings.Current.Online == "" ? "lbl_arena_bycode_home" : "lbl_arena_bycode_text";
                make.MultilineText(text, codeKey, 23, SKTextAlign.Center);
            }
        }

        var buttons = new SceneObject("Buttons", card).Rect.Place(24, Height - 112, Width - 48, 88);
        buttons.Object.Add(new HorizontalLayout { Spacing = 16, Stretches = true });
        string key = arena switch
        {
            GlobalValues.TrainingArenaId => "lbl_train",
            GlobalValues.FriendOfflineArenaId => "lbl_play",
            _ => "lbl_battle",
        };
        var byCode = make.RowButton(buttons, "lbl_entercode");
        var battle = make.RowButton(buttons, key);
        var toMap = make.RowButton(buttons, "lbl_tooltip_IsAvailableLevelReward");
        var toMapText = toMap.Object.GetInChildren<Label>(includeInactive: true)!;
        toMapText.Wraps = true;
        toMapText.HasEvenLines = true;
        toMapText.Style = toMapText.Style with { Size = ToMapTextSize };

        var unlockText = make.Paper.Text(card, "", align: SKTextAlign.Center);
        unlockText.Wraps = false;
        unlockText.Rect.Place(24, Height - 112, Width - 48, 88);
        PaperControls.SetHasCost(battle, isNumbered && settings.CoinsEntry > 0);

        var newBadge = make.Paper.Badge(card, Localization.Get("lbl_unlockednew"), isHighlighted: true);
        newBadge.Transform.LocalScale = new(new Vector2(BadgeScale), 1);
        newBadge.Object.Rect.AnchoredPosition = new(-BadgeShift, -BadgeShift / 2);

        place.Add(new CarouselCard { Card = card, SmallPrint = names }).FocusChanged += isFocused =>
        {
            PaperControls.SetGold(battle, isFocused);
            PaperControls.SetGold(toMap, isFocused);
        };

        return place.Add(new UIArenaInfoPanel(arena, settings, new(
            World: world,
            Battle: battle,
            ByCode: byCode,
            ToMap: toMap,
            LockOverlay: brambles.Object,
            UnlockText: unlockText,
            LockedButton: unlockText.Object.Add<Button>(),
            NewBadge: newBadge.Object,
            Season: season)));
    }

    /// <summary>Marks the arena as seen. Its "new" badge disappears the next time the page opens.</summary>
    public void MarkSeen() => ProfileManager.Profile.NewArenas.Remove(Arena);

    /// <summary>
    /// Updates the buttons and badges. Also unlocks training and the two-player mode once the player has reached the required level.
    /// </summary>
    public void Refresh()
    {
        bool isNumbered = Arena > GlobalValues.TrainingArenaId;
        var opened = ProfileManager.Profile.OpenedArenas;
        if (!isNumbered && ProfileManager.Profile.PlayerLevel >= OtherModesLevel && !opened.Contains(Arena))
            ProfileManager.OpenArena(Arena);

        bool isOpen = opened.Contains(Arena);
        parts.Battle.Object.SetActive(isOpen);
        parts.ByCode.Object.SetActive(isOpen && Arena == GlobalValues.FriendOfflineArenaId);
        parts.NewBadge.SetActive(ProfileManager.Profile.NewArenas.Contains(Arena));
        parts.LockOverlay.SetActive(!isOpen);

        int level = isNumbered ? LevelUnlocks.GetArenaLevel(Arena) : OtherModesLevel;
        bool isReached = !isOpen && level <= ProfileManager.Profile.PlayerLevel;
        parts.ToMap.Object.SetActive(isReached);
        parts.UnlockText.Object.SetActive(!isOpen && !isReached);
        parts.UnlockText.Text = Localization.Get("lbl_arena_panel_unlock_at_level").Replace("{0}", NumberFormatHelper.Format(level));
        ShowSeason();
    }

    /// <summary>
    /// Shows the battle pass reward during a season. The reward is faded if the player has no tokens, because earning it costs one token
    /// per battle.
    /// </summary>
    private void ShowSeason()
    {
        if (parts.Season is not { } season) return;
        season.Object.SetActive(BattlePassManager.IsSeasonActive);
        season.Alpha = BattlePassProfile.Profile.TokensAmount > 0 ? 1 : FadedAlpha;
    }

    /// <summary>
    /// Prepares the loading page if this card is for training or the two-player mode. These modes don't search for an opponent, so the
    /// loading page appears as soon as the player clicks the button.
    /// </summary>
    public void PrepareSplash()
    {
        bool startsWithoutSearch = Arena <= GlobalValues.TrainingArenaId && parts.Battle.Object.ActiveSelf;
        if (startsWithoutSearch) UITransitionEffect.I.SetSplashWorld(parts.World);
    }

    private void Begin()
    {
        BattleClicked.Raise();

        switch (Arena)
        {
            case GlobalValues.TrainingArenaId:
                BeginOffline(GameMode.Training);
                break;
            case GlobalValues.FriendOfflineArenaId:
                BeginOffline(GameMode.WithFriendOffline);
                break;
            case var _ when ProfileManager.GetResource(ResourceType.Coins) is var coins && coins < settings.CoinsEntry:
                NotEnoughResPopup.Show(ResourceType.Coins, settings.CoinsEntry - coins);
                break;
            default:
                StrengthInfoPopup.TryShow(settings.RecommendedStrength, OpenVersusSearch);
                break;
        }
    }

    /// <summary>Starts a battle that doesn't need an online opponent.</summary>
    private void BeginOffline(GameMode mode)
    {
        VersusScreen.SetEntry(ArenaNumbers.ToBattleArena(Arena), VersusScreen.State.Entering);
        PendingBattleMode.Set(mode);
        UITransitionEffect.I.SetSplashWorld(parts.World);
        SceneLoader.LoadSceneWithMapText(SceneId.Round);
    }

    private void OpenVersusSearch()
    {
        VersusScreen.SetEntry(Arena, VersusScreen.State.Searching);
        UiController.SetInteractable(TournamentScreenUI.PageName, false);
        UITransitionEffect.I.PlayTransition(static () => UiController.ChangeScreen(VersusScreen.PageName));
    }

    private sealed record Parts(
        PaperWorld World,
        Button Battle, Button ByCode, Button ToMap,
        SceneObject LockOverlay, Label UnlockText, Button LockedButton,
        SceneObject NewBadge, CanvasGroup? Season);
}
