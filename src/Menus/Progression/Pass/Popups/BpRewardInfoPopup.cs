using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>
/// Popup that shows an arrow or an outfit item from the season's rewards, and how to get it. The player can drag the picture to rotate it.
/// </summary>
public sealed class BpRewardInfoPopup : UIScript
{
    public const string PageName = "BpRewardInfoPopup";

    private const float Width = 1080, Inside = Width - 80, Height = 460, PictureWidth = 420, Left = PictureWidth + 40, TextWidth = Inside - Left;

    private readonly Parts parts;

    private BpRewardInfoPopup(Parts parts)
    {
        this.parts = parts;
        parts.Activate.Clicked += BpPurchasePopup.Show;
    }

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_battlepass_popup_skin_locked_description", Width);
        var place = new SceneObject("Reward", popup.Card).Rect;
        place.Object.Add(new LayoutElement { PreferredHeight = Height });
        var figure = TurnablePrize.Build(make, place);
        figure.Object.Rect.Place(0, 0, PictureWidth, Height);

        var name = make.Paper.Text(place, "", 40);
        name.Wraps = false;
        name.Rect.Place(Left, 0, TextWidth, 56);
        var kind = make.Paper.Text(place, "", heavy: false);
        kind.Wraps = false;
        kind.Rect.Place(Left, 56, TextWidth, 40);

        var about = new SceneObject("About", place).Rect.Place(Left, 118, TextWidth, Height - 118 - 84);
        about.Object.Add(new VerticalLayout { Spacing = 18, Stretches = true });
        var text = make.MultilineText(about, "lbl_battlepass_set");
        var set = make.Paper.Text(about, "", 28);

        var bottom = new SceneObject("Foot", place).Rect;
        bottom.Pivot = default;
        bottom.Anchor(0, 0).AnchoredPosition = new(Left, 12);
        bottom.Object.Add(new VerticalLayout { Spacing = 14 });
        bottom.Object.Add(new SizeFitter { FitsWidth = true, FitsHeight = true });

        var owned = make.Paper.IconLabel(bottom, Icon.Check, "");
        LocalizationItem.Set(owned, "lbl_already_yours");
        var unlock = make.Paper.IconLabel(bottom, Icon.Lock, "");

        var answers = PageMaker.ButtonRow(popup.Card);
        var activate = make.RowButton(answers, "lbl_battlepass_activate_button", gold: true);
        PaperControls.SetHasCost(activate, true);
        popup.Object.Add(new BpRewardInfoPopup(new(
            Frame: popup,
            Figure: figure,
            Name: name,
            Kind: kind,
            Text: text,
            Set: set,
            Owned: owned.Transform.Parent!.Object,
            Unlock: unlock,
            UnlockRow: unlock.Transform.Parent!.Object,
            Answers: answers.Object,
            Activate: activate,
            ActivateText: activate.Object.GetInChildren<Label>(includeInactive: true)!)));
    }

    /// <summary>Opens the popup.</summary>
    /// <param name="reward">The arrow or outfit item to show.</param>
    /// <param name="level">Season level that unlocks the reward, or a negative number for a bonus reward of the premium pass.</param>
    /// <param name="isPremium">Whether the reward requires a battle pass.</param>
    /// <param name="season">The player's progress in the season that offers the reward.</param>
    public static void Show(IRewardItem reward, int level, bool isPremium, BpSeasonProfile season)
    {
        if (UiController.GetPanel<BpRewardInfoPopup>(PageName) is not { } popup) return;
        popup.Setup(reward, level, isPremium, season);
        UiController.Open(PageName);
    }

    protected override void OnEnabled()
    {
        BattlePassManager.SeasonStarted += OnSeasonChanged;
        BattlePassManager.SeasonEnded += OnSeasonChanged;
    }

    protected override void OnDisabled()
    {
        BattlePassManager.SeasonStarted -= OnSeasonChanged;
        BattlePassManager.SeasonEnded -= OnSeasonChanged;
    }

    /// <summary>Closes the popup when a season starts or ends. Otherwise, its button would lead to a pass without this reward.</summary>
    private static void OnSeasonChanged() => UiController.Close(PageName);

    private void Setup(IRewardItem reward, int level, bool isPremium, BpSeasonProfile season)
    {
        var prize = RewardFace.PrizeOf(reward);
        parts.Figure.Show(prize, reward.RewardId);
        parts.Name.Text = prize.Name;
        parts.Kind.Text = prize.Subtitle;
        parts.Owned.SetActive(reward.GetDuplicateReward() is not null);

        if (reward is ArrowRewardData arrow)
        {
            LocalizationItem.Set(parts.Frame.Title, "lbl_battlepass_popup_arrow_locked_description");
            LocalizationItem.Set(parts.Text, $"{arrow.Item}_descr");
            parts.Set.Object.SetActive(false);
        }
        else
        {
            LocalizationItem.Set(parts.Frame.Title, "lbl_battlepass_popup_skin_locked_description");
            var set = season.Settings?.GetCustomizeSetByReward(reward);
            parts.Text.Object.SetActive(set is not null);
            parts.Set.Object.SetActive(set is not null);
            if (set is not null)
            {
                LocalizationItem.Set(parts.Text, "lbl_battlepass_set");
                LocalizationItem.Set(parts.Set, set.LocalizationKey);
            }
        }

        ShowRequirement(level, isPremium, season);
    }

    /// <summary>Shows what the player still needs for the reward: a battle pass or a higher level.</summary>
    private void ShowRequirement(int level, bool isPremium, BpSeasonProfile season)
    {
        const string text = "lbl_battlepass_popup_skin_and_arrow_";
        bool isBonus = level < 0;
        bool hasPass = isBonus ? season.IsPremiumPurchased : season.IsBattlePassPurchased;
        bool needsPass = isPremium && !hasPass;

        string passKey;
        if (season.IsBattlePassPurchased) passKey = "upgrade";
        else passKey = isBonus ? "premium" : "common";

        if (needsPass) LocalizationItem.Set(parts.Unlock, $"{text}{passKey}_type_bp_locked");
        else LocalizationItem.Set(parts.Unlock, $"{text}lvl_locked_bp_locked", NumberFormatHelper.Format(level));

        var state = isPremium ? season.GetPremiumRewardState(level) : season.GetBasicRewardState(level);
        parts.UnlockRow.SetActive(state != BpRewardState.Received && (needsPass || !isBonus));
        parts.Answers.SetActive(needsPass && !season.IsPastSeason());
        LocalizationItem.Set(parts.ActivateText, $"{text}{passKey}_type_bp_button_locked");
    }

    private sealed record Parts(
        PopupFrame Frame, TurnablePrize Figure, Label Name, Label Kind, Label Text, Label Set, SceneObject Owned,
        Label Unlock, SceneObject UnlockRow, SceneObject Answers, Button Activate, Label ActivateText);
}
