using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Rewards;

/// <summary>What is free every few hours; the sun over it shows how long that still takes.</summary>
public sealed class RewardADSPopup : UIScript
{
    public const string PageName = "RewardADSPopup";

    private const float Width = 1265, WindowHeight = 460, AmountSize = 66, TakeWidth = 440;

    /// <summary>In so many steps the sun rises.</summary>
    private const int Steps = 240;

    private readonly Parts parts;
    private CurrencyPanel? purse;

    private RewardADSPopup(Parts parts)
    {
        this.parts = parts;
        parts.Take.Clicked += TakeFreeReward;
        parts.Frame.Object.Get<UiPanel>()!.OnHideStarted += static _ => ExtraLayerUI.I.HideAllPanels();
    }

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_freerewards_title", Width);
        popup.FollowStrip(make, () => FreePresents.IsFreeRewardAvailable ? Style.Gold : make.World.Tone(3.4f));
        var window = make.Paper.Paint(
            popup.Card, "Present", static (p, size) => FreePresent.Draw(p, Box(0, 0, size.X, size.Y, 16), FreePresents.FreePart), state: static () => (int)(FreePresents.FreePart * Steps), overhang: 0);
        window.Object.Add(new LayoutElement { PreferredHeight = WindowHeight });

        var answers = PageMaker.Answers(popup.Card);
        var amount = make.Paper.Tagged(answers, Icon.Coin, "", AmountSize);
        new SceneObject("Room", answers).Add(new LayoutElement { Flexible = 1 });
        var take = make.Button(answers, "lbl_take", gold: true, size: 40);
        take.Object.Add(new LayoutElement { PreferredWidth = TakeWidth });

        var wait = PageMaker.Answers(popup.Card);
        wait.Object.Get<HorizontalLayout>()!.Alignment = new(0.5f);
        make.Text(wait, "lbl_freerewards_next", color: make.World.Tone(6));
        var time = make.Paper.Text(wait, "", AmountSize);
        time.Wraps = false;
        popup.Object.Add(new RewardADSPopup(new(popup, window, answers.Object, amount, take, wait.Object, time)));
    }

    public void TakeFreeReward()
    {
        if (!FreePresents.IsFreeRewardAvailable) return;
        var present = RewardAccount.Book([FreePresents.GetFreeReward()], FreePresents.TakeFreeReward)[0];
        Report(0, present.Item);
        if (present.Resource is { } resource)
            purse?.PlayAddResourceAnimation(present.Before, present.Before + resource.Count, parts.Window.Rect.ToWorld(new(parts.Window.Rect.Rect.Center, 0)), resourceDelay: false, hideWithEndAnimation: false);
        Refresh();
        // The button is gone.
        EventSystem.Current.FirstSelected = parts.Frame.Cross!.Object;
        if (EventSystem.Current.ShowsFocus) parts.Frame.Cross.Select();
    }

    protected override void OnEnabled()
    {
        if (FreePresents.GetFreeReward() is ResourceRewardData resource) purse = ExtraLayerUI.I.ShowPurse(resource.Item);
        StartRoutine(Follow());
    }

    /// <param name="level">0 for the free one, else the place of one for an advert, from 1 on.</param>
    private static void Report(int level, IRewardItem item) => AnalyticsAggregator.LogEvent(AnalyticsEventType.FreeRewardGained, ("reward_level", level), ("reward_id", item switch
    {
        ResourceRewardData resource => $"{resource.Item}_{resource.Count}".ToLowerInvariant(),
        GiftRewardData gift => $"gift_{gift.Item}",
        _ => $"chest_{((ChestRewardData)item).Item}",
    }));

    private IEnumerator Follow()
    {
        while (true)
        {
            Refresh();
            yield return null;
        }
    }

    private void Refresh()
    {
        bool isReady = FreePresents.IsFreeRewardAvailable;
        parts.Answers.SetActive(isReady);
        parts.Wait.SetActive(!isReady);
        if (isReady) parts.Amount.Text = NumberFormatHelper.Format(FreePresents.GetFreeReward().Count);
        else parts.Time.Text = UITimerCounter.Describe(FreePresents.FreeRewardTimeLeft);
    }

    private sealed record Parts(PopupFrame Frame, Painting Window, SceneObject Answers, Label Amount, Button Take, SceneObject Wait, Label Time);
}
