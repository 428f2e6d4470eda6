using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Rewards;

/// <summary>
/// Additional reward card that a gift offers for watching an advert. Players can only get a limited number of these cards before the limit
/// resets.
/// </summary>
internal sealed class BonusCard : UIScript
{
    private const float TextTop = 120, TextHeight = 96, TextSize = 40;
    private const float ButtonTop = 850, ButtonWidth = 360, ButtonHeight = 96;
    private const float Scale = 1.24f;

    /// <summary>Vertical position of the card's centre, in canvas units above the centre of the popup.</summary>
    private const float CentreY = 60;

    private const float CountSeconds = 0.8f;

    private readonly PageMaker make;
    private readonly WatchRewardedVideoBlock watch;
    private IRewardItem reward = null!;
    private RewardCard? card;

    private BonusCard(PageMaker make, WatchRewardedVideoBlock watch)
    {
        this.make = make;
        this.watch = watch;
        watch.Clicked += Watch;
    }

    /// <summary>Creates an empty bonus card in the content area of a popup, which must be 1920 x 1080 canvas units in size.</summary>
    public static BonusCard Build(PageMaker make, RectTransform sheet)
    {
        var place = new SceneObject(nameof(BonusCard), sheet).Rect.Stretch();
        make.Text(place, "lbl_bonuscard_text", TextSize, align: SKTextAlign.Center).Rect.Place(0, TextTop, Style.W, TextHeight);
        var watch = WatchRewardedVideoBlock.Build(make, place);
        watch.Object.Rect.Place((Style.W - ButtonWidth) / 2, ButtonTop, ButtonWidth, ButtonHeight);
        return place.Object.Add(new BonusCard(make, watch));
    }

    public void Show(GiftResourceData reward)
    {
        this.reward = reward.ToRewardData(ResourceGainSource.GiftOpenBonusCard);
        Object.SetActive(true);

        card = RewardCard.Build(make.World, Object.Rect, new(RewardFace.PrizeOf(this.reward)));
        card.Rect.AnchoredPosition = new(0, CentreY);
        card.Rect.LocalScale = new(new Vector2(Scale), 1);
        card.Degrees = 0;
        card.RestScale = Scale * Object.Rect.Parent!.LocalScale.X;
        card.Turn();
        SoundManager.PlaySound(OpeningCards.GetTurnSound((int)reward.Rarity));

        watch.Interactable = true;
        watch.OnShow();
        watch.Object.Get<Button>()!.Select();
    }

    public void Hide() => Object.SetActive(false);

    protected override void OnDisabled()
    {
        watch.OnHide();
        card?.Object.Destroy();
        card = null;
    }

    private void Watch()
    {
        var offeredReward = reward;
        watch.OnClick(AdPlacement.Resource_ad_reward, () => Give(offeredReward));
    }

    private void Give(IRewardItem offeredReward)
    {
        var booked = RewardLedger.Grant([offeredReward], pay: static () => ProfileManager.Profile.CurGiftRewardedVideoCountCardADS--)[0];
        if (card is null) return;                           // the player closed the popup during the advert
        watch.Object.SetActive(false);
        card.Face = RewardFace.Of(booked);
        card.HideGain();
        card.ShowGain(CountSeconds);
        ExtraLayerUI.I.PlayAddAnimation(booked, card.Transform.Position, hidesAfterwards: true);
    }
}
