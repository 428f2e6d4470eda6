using System.Collections;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>
/// Gives every player the free reward of the current seasonal event. Opens automatically on the home page until the player has claimed the
/// reward.
/// </summary>
public sealed class FreeRewardCustomPopup : Script
{
    public const string PageName = "FreeRewardCustomPopup";

    private const float Width = 820, WindowHeight = 400, Reach = 150, PictureOffsetY = 12;

    private FreeRewardCustomPopup(PopupFrame frame, Button take)
    {
        frame.Closed = OnClick_TakeReward;
        take.Clicked += OnClick_TakeReward;
    }

    private static FreeReward? Reward => EnvironmentManager.Current.FreeRewardPopup;

    /// <summary>Creates the popup if the current seasonal event has a free reward.</summary>
    public static void Build(PageMaker make, UiController pages)
    {
        if (Reward is not { } reward) return;
        CustomizationItemData[] items = [.. reward.Items];

        var popup = make.Popup(pages, PageName, reward.Title, Width, hasCloseButton: false);
        var window = make.Paper.Paint(popup.Card, "Present", (p, size) =>
        {
            var hole = Box(0, 0, size.X, size.Y, Style.CornerRadius);
            p.Canvas.ClipPath(hole, antialias: true);
            Halo.Draw(p, hole, P(size.X / 2, size.Y / 2), Reach, Math.Max(0, (int)items[0].Rarity));
            for (int i = 0; i < items.Length; i++)
                RewardFace.PrizeOf(new CustomizeRewardData(items[i])).Draw(p, P(size.X * (i + 1) / (items.Length + 1), size.Y / 2 + PictureOffsetY), Reach);
        }, overhang: 0);
        window.Object.Add(new LayoutElement { PreferredHeight = WindowHeight });

        make.Text(popup.Card, items[0].LocalizationKey, 40, align: SkiaSharp.SKTextAlign.Center);
        make.MultilineText(popup.Card, reward.Text, align: SkiaSharp.SKTextAlign.Center).HasEvenLines = true;
        var take = make.RowButton(PageMaker.ButtonRow(popup.Card), "lbl_take", gold: true);

        popup.Object.Add(new FreeRewardCustomPopup(popup, take));
        pages.Object.Add<PopupOpener>();
    }

    /// <summary>
    /// Whether there is a free reward that the player hasn't claimed yet. Owning any of its items counts as having claimed it.
    /// </summary>
    public static bool IsAvailable() => EnvironmentManager.Instance.HasFreeReward();

    public void OnClick_TakeReward()
    {
        if (IsAvailable()) RewardLedger.Grant(Reward!.Items.Select(static item => new CustomizeRewardData(item)));
        UiController.Close(PageName);
    }

    /// <summary>Opens the popup automatically as soon as nothing else is happening on the home page.</summary>
    private sealed class PopupOpener : Script
    {
        /// <summary>Time between checks, in seconds.</summary>
        private const float CheckInterval = 2;

        protected override void OnStarted() => StartRoutine(OpenWhenQuiet());

        private static IEnumerator OpenWhenQuiet()
        {
            while (IsAvailable())
            {
                yield return Engine.Wait.Seconds(CheckInterval);
                if (!QuietMoment.IsNow || UIPooldObjects.I.IsBusy || !IsAvailable()) continue;
                UiController.Open(PageName);
                yield break;
            }
        }
    }
}
