using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using Tamsel.UI;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Rewards;

/// <summary>
/// Popup with a free present, which becomes available every few hours. The sun in the picture rises during the wait. If adverts are
/// available, a road in the picture leads to further presents, one for each advert.
/// </summary>
public sealed class RewardADSPopup : UIScript
{
    public const string PageName = "RewardADSPopup";

    private const float Width = 1265, PictureWidth = 1185, PictureHeight = 460;
    private const float AmountSize = 66;

    /// <summary>Width of the collect button on its own, and of each button when there are two, in canvas units.</summary>
    private const float TakeWidth = 440, NarrowWidth = 300;

    /// <summary>Number of steps in the sunrise that shows the waiting time. The image is only redrawn at each step.</summary>
    private const int SunSteps = 240;

    /// <summary>Horizontal start and end of the road with the advert presents, in canvas units from the left edge of the image.</summary>
    private const float RoadStart = 400, RoadEnd = 1160;

    /// <summary>Vertical centre of the winding road with the advert presents, in canvas units from the top of the image.</summary>
    private const float RoadY = 414;

    /// <summary>Horizontal position of the first advert present, and distance from one to the next, in canvas units.</summary>
    private const float FirstPresentX = 492, PresentStep = 178;

    /// <summary>Distance between the dots that mark the road ahead, in canvas units.</summary>
    private const float DotStep = 30;

    /// <summary>
    /// Horizontal position of the free present if adverts are available, in units of the background landscape, which is 1920 units wide.
    /// Otherwise, the present is in the centre.
    /// </summary>
    private const float FreePresentX = 330;

    private const float SignHeight = 172, SignWidth = 146, PresentHeight = 240;
    private const float FlagScale = 0.56f, FlagWind = 0.6f;

    private readonly Parts parts;

    private RewardADSPopup(Parts parts)
    {
        this.parts = parts;
        parts.Take.Clicked += TakeFreeReward;
        parts.Watch.Clicked += Watch;
        var panel = parts.Frame.Object.Get<UiPanel>()!;
        panel.OnShowStarted += static _ => ShowCounter();
        panel.OnHideStarted += static _ => ExtraLayerUI.I.HideAllPanels();
    }

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_freerewards_title", Width);
        popup.AddChangingStrip(make, () => FreePresents.IsFreeRewardAvailable ? Style.Gold : make.World.Tone(3.4f));
        var picture = make.Paper.Paint(
            popup.Card, "Present",
            static () => (Risen: (int)(FreePresents.FreeRewardProgress * SunSteps), WatchRewardedVideoBlock.IsOffered),
            static (p, size, now) =>
            {
                float presentX = now.IsOffered ? FreePresentX : Style.W / 2;
                FreePresent.Draw(p, Box(0, 0, size.X, size.Y, 16), now.Risen / (float)SunSteps, presentX);
            });
        picture.Object.Add(new LayoutElement { PreferredHeight = PictureHeight });
        var road = make.Paper.Paint(picture.Rect, "Road", static () => FreePresents.Progress, static (p, _, progress) => DrawRoad(p, progress));
        road.Rect.Place(0, 0, PictureWidth, PictureHeight);
        for (int i = 0; i < FreePresents.AdvertPresents; i++) AddPresent(make, road.Rect, i);

        var answers = PageMaker.ButtonRow(popup.Card);
        var row = answers.Object.Get<HorizontalLayout>()!;
        var amount = make.Paper.IconLabel(answers, Icon.Coin, "", AmountSize);
        var next = make.Text(answers, "lbl_freerewards_next", color: make.World.Tone(6));
        var time = make.Paper.Text(answers, "", AmountSize);
        time.Wraps = false;
        var spacer = new SceneObject("Room", answers);
        spacer.Add(new LayoutElement { FlexWeight = 1 });
        var take = make.Button(answers, "lbl_take", gold: true, size: 40);
        var takeLayout = new LayoutElement { PreferredWidth = TakeWidth };
        take.Object.Add(takeLayout);
        var watch = WatchRewardedVideoBlock.Build(make, answers);
        watch.Object.Add(new LayoutElement { PreferredWidth = NarrowWidth });
        var adverts = make.Paper.IconLabel(answers, Icon.Video, "", 40);

        popup.Object.Add(new RewardADSPopup(new(
            Frame: popup,
            Picture: picture,
            Road: road.Object,
            Row: row,
            Amount: amount,
            Next: next,
            Time: time,
            Spacer: spacer,
            Take: take,
            TakeLayout: takeLayout,
            Watch: watch,
            Adverts: adverts)));
    }

    public void TakeFreeReward()
    {
        if (!FreePresents.IsFreeRewardAvailable) return;
        var present = RewardLedger.Grant([FreePresents.GetFreeReward()], FreePresents.TakeFreeReward)[0];
        LogPresent(0, present.Item);
        FlyIn(present, WatchRewardedVideoBlock.IsOffered ? FreePresentX * FreePresent.Scale : PictureWidth / 2);
        Refresh();
        parts.Frame.SelectCloseButton();                    // the take button had the focus and is hidden now
    }

    protected override void OnEnabled() => Refresh();

    protected override void OnDisabled() => parts.Watch.OnHide();

    protected override void OnFrame() => Refresh();

    private static void ShowCounter()
    {
        if (FreePresents.GetFreeReward() is ResourceRewardData resource) ExtraLayerUI.I.ShowTopBarCounter(resource.Item);
    }

    /// <summary>Returns the horizontal position of an advert present, in canvas units from the left edge of the image.</summary>
    private static float GetPresentX(int index) => FirstPresentX + index * PresentStep;

    /// <summary>Returns the point on the winding road at the given x coordinate.</summary>
    private static SKPoint GetRoadPoint(float x) => P(x, RoadY + 7 * MathF.Sin(x / 70));

    private static void DrawRoad(Paper p, int progress)
    {
        float walkedTo = progress == 0 ? RoadStart : GetPresentX(progress - 1);
        for (float x = walkedTo + DotStep; x < RoadEnd; x += DotStep) Road.Dot(p, GetRoadPoint(x), 6, 2.5f);
        for (int i = progress; i < FreePresents.AdvertPresents; i++) Road.Dot(p, GetRoadPoint(GetPresentX(i)), 13, 4);

        var walkedPoints = Enumerable.Range(0, (int)((walkedTo - RoadStart) / 10) + 1).Select(static i => GetRoadPoint(RoadStart + i * 10));
        Road.CompletedPath(p, [.. walkedPoints, GetRoadPoint(walkedTo)]);
    }

    /// <summary>
    /// Adds an advert present to the road, shown on a signpost. Once the player has received the present, the player's flag replaces the
    /// signpost.
    /// </summary>
    private static void AddPresent(PageMaker make, RectTransform road, int index)
    {
        var position = GetRoadPoint(GetPresentX(index));
        make.Paper.Paint(road, $"Present {index + 1}", Now, static (p, size, now) =>
        {
            var at = P(size.X / 2, size.Y);
            if (now.Step < 0)
            {
                var picture = FlagPicture.IsBlank(now.Flag) ? null : now.Flag;
                Flag.Draw(p, at, Team.You, FlagWind, phase: now.index * 3.3f, picture, Style.WorldUnit * FlagScale);
            }
            else
            {
                Road.Signpost(p, now.Sign.Prize, at, SignWidth, SignHeight, now.Step == 0);
            }
        }, overhang: 30)
            .Rect.Place(position.X - SignWidth / 2, position.Y - PresentHeight, SignWidth, PresentHeight);

        (int index, int Step, SKImage Flag, ShownPrize Sign) Now()
        {
            var prize = RewardFace.PrizeOf(FreePresents.GetAdReward(index));
            return (index, index.CompareTo(FreePresents.Progress), ProfileManager.Profile.FlagRawTexture, new($"{prize.Name} {prize.Label}", prize));
        }
    }

    /// <summary>Sends an analytics event for a received present.</summary>
    /// <param name="level">0 for the free present, or the index of the advert present plus 1.</param>
    /// <param name="item">The received present.</param>
    private static void LogPresent(int level, IRewardItem item) => AnalyticsAggregator.LogFreeRewardGained(level, item switch
    {
        ResourceRewardData resource => $"{resource.Item}_{resource.Count}".ToLowerInvariant(),
        GiftRewardData gift => $"gift_{gift.Item}",
        _ => $"chest_{((ChestRewardData)item).Item}",
    });

    private void Watch()
    {
        int index = FreePresents.Progress;
        if (index >= FreePresents.AdvertPresents) return;
        parts.Watch.OnClick(AdPlacement.Free_ad_reward_1 + index, watched =>
        {
            if (watched) TakeAdReward(index);
        });
    }

    private void TakeAdReward(int index)
    {
        var item = FreePresents.GetAdReward(index);
        var present = SingleReward.Grant(item, FreePresents.AdvanceProgress, onOpened: null)!;
        LogPresent(index + 1, item);
        if (present.Resource is not null)
        {
            FlyIn(present, GetPresentX(index));
        }
        else
        {
            QuestsRewardPopup.Init(
                Sprites.Get(item.Icon), Localization.Get("lbl_unlockednew"), item.TypeText,
                () => SingleReward.OpenGiftOrContinue(present, null));
            UiController.Open(QuestsRewardPopup.PageName);
        }
    }

    /// <summary>Animates a received resource flying from the image to its counter at the top of the screen.</summary>
    /// <param name="present">The received present. Ignored if it isn't a resource.</param>
    /// <param name="x">Start position, in canvas units from the left edge of the image.</param>
    private void FlyIn(GrantedReward present, float x)
    {
        if (!IsRunning || present.Resource is not { } resource) return;

        var picture = parts.Picture.Rect;
        var from = picture.ToWorld(new(picture.Rect.Left + x, picture.Rect.Center.Y, 0));
        var counter = ExtraLayerUI.I.ShowTopBarCounter(resource.Item);
        counter.PlayAddResourceAnimation(present.AmountBefore, present.AmountBefore + resource.Count, from, resourceDelay: false, hideWithEndAnimation: false);
    }

    private void Refresh()
    {
        bool isReady = FreePresents.IsFreeRewardAvailable;
        bool hasAdverts = WatchRewardedVideoBlock.IsOffered;
        bool hasMore = FreePresents.IsAdsRewardAvailable;
        parts.Road.SetActive(hasAdverts);

        parts.Row.Alignment = new(isReady || hasAdverts ? 0 : 0.5f, 0.5f);
        parts.Amount.Transform.Parent!.Object.SetActive(isReady);
        parts.Next.Object.SetActive(!isReady);
        parts.Time.Object.SetActive(!isReady);
        parts.Spacer.SetActive(isReady || hasAdverts);
        parts.Take.Object.SetActive(isReady);

        parts.TakeLayout.PreferredWidth = hasAdverts ? NarrowWidth : TakeWidth;

        parts.Watch.Object.SetActive(hasMore);
        parts.Adverts.Transform.Parent!.Object.SetActive(hasAdverts && !hasMore);
        parts.Adverts.Text = UITimerCounter.Describe(FreePresents.AdsRewardTimeLeft);

        if (isReady) parts.Amount.Text = NumberFormatHelper.Format(FreePresents.GetFreeReward().Count);
        else parts.Time.Text = UITimerCounter.Describe(FreePresents.FreeRewardTimeLeft);
    }

    private sealed record Parts(
        PopupFrame Frame, Painting Picture, SceneObject Road, HorizontalLayout Row, Label Amount, Label Next, Label Time, SceneObject Spacer, Button Take,
        LayoutElement TakeLayout, WatchRewardedVideoBlock Watch, Label Adverts);
}
