/*
 * Builds and updates the page where a royal gift is awaited and opened. Build creates all parts
 * once, and Refresh then switches between a progress bar, an open button and a refill timer
 * according to the player's profile and QuestManager. Refresh runs whenever the page is enabled
 * and on each progress event until it is disabled. Open hands over to GiftOpeningPopup, whose
 * callback brings this page back.
 */
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Rewards;

/// <summary>
/// Popup that shows the guaranteed contents of a royal gift and the player's progress towards it. Once the gift is ready, the player can
/// open it here.
/// </summary>
public sealed class RoyalGiftOpenPopup : UIScript
{
    public const string PageName = "GiftRoyalOpenPopup";

    private const float Width = 1040, BarHeight = 48;

    private readonly Parts parts;

    private RoyalGiftOpenPopup(Parts parts)
    {
        this.parts = parts;
        parts.Open.Clicked += Open;
    }

    private static GiftSettings Gift => SettingsProvider.GetGiftSettings(SettingsProvider.GetQuestSettings().RoyalGiftName)!;

    /// <summary>
    /// Highest arena the player has opened, which selects the contents shown and the gift opened.
    /// Max throws on an empty sequence, so the profile must hold at least one opened arena.
    /// </summary>
    private static int Arena => ProfileManager.Profile.OpenedArenas.Max();

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, nameof(GiftType.Royal), Width);
        var contents = new GiftContents(make, popup.Card);
        make.MultilineText(popup.Card, "lbl_royal_text");

        var bar = make.Paper.Bar(popup.Card, Style.Gold);
        // The bar's parent carries the layout height and is what Refresh hides, so the whole bar
        // leaves the column and not just its fill.
        var slot = bar.Rect.Parent!.Object;
        slot.Add(new LayoutElement { PreferredHeight = BarHeight });
        var progress = bar.Object.Add<ProgressBarUiComponent>();

        var refill = make.Row(popup.Card, Icon.Clock, "lbl_royal_refill");
        var time = make.Paper.Text(refill, "", 40);
        time.Wraps = false;

        var answers = PageMaker.ButtonRow(popup.Card);
        var open = make.RowButton(answers, "lbl_open", gold: true);
        popup.Object.Add(new RoyalGiftOpenPopup(new(contents, slot, progress, refill.Object, time.Object.Add<UITimerCounter>(), answers.Object, open)));
    }

    protected override void OnEnabled()
    {
        // Must be paired with the removal in OnDisabled; otherwise each reopening would add
        // another Refresh call per event.
        QuestManager.RoyalGiftProgressChanged += Refresh;
        parts.Contents.Show(Gift, Arena);
        Refresh();
    }

    protected override void OnDisabled() => QuestManager.RoyalGiftProgressChanged -= Refresh;

    private void Refresh()
    {
        bool hasGift = ProfileManager.Profile.CurRoyalGiftAmount > 0;
        bool isReady = QuestManager.IsRoyalGiftReady;
        // With a gift that isn't ready, only the bar shows. With no gift, the refill row replaces
        // it, because the two depend on opposite values of hasGift.
        parts.Bar.SetActive(hasGift && !isReady);
        parts.Answers.SetActive(isReady);
        parts.Refill.SetActive(!hasGift);
        parts.Progress.SetProgress(ProfileManager.Profile.CurRoyalGiftProgress, SettingsProvider.GetQuestSettings().RoyalGiftProgressBar);
        if (!hasGift) parts.Time.StartTimer(QuestManager.TimeToNextRoyalGift);
    }

    /// <summary>Closes the popup, opens the gift and then shows the popup again for the next gift.</summary>
    private static void Open()
    {
        UiController.Close(PageName);
        // ConsumeRoyalGift is passed as a delegate and not called here. Reopening the page runs
        // OnEnabled again, which reloads the contents and state for the next gift.
        GiftOpeningPopup.Open(Gift, Arena, ProfileManager.ConsumeRoyalGift, static () => UiController.Open(PageName));
    }

    private sealed record Parts(
        GiftContents Contents, SceneObject Bar, ProgressBarUiComponent Progress, SceneObject Refill, UITimerCounter Time, SceneObject Answers, Button Open);
}
