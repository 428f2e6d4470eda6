using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Tutorial;
using Kelthorn.Ui;

namespace Kelthorn.Menus;

/// <summary>Gives new players their starting resources other than coins, towards the end of the tutorial.</summary>
public sealed class TutorialRewardOverlayPopup : PresentsOverlayPopup
{
    private TutorialRewardOverlayPopup(PageMaker make, PopupFrame frame) : base(make, frame, "lbl_startreward_text") { }

    private protected override IEnumerable<Prize> Presents =>
        StartPresents.OtherResources.Select(static present => RewardFace.PrizeOf(new ResourceRewardData(present.Resource, present.Value, RarityType.Normal)));

    public static TutorialRewardOverlayPopup Build(PageMaker make, Transform? parent)
    {
        var frame = PopupFrame.BuildWithoutCard(make, (RectTransform)parent!, nameof(TutorialRewardOverlayPopup), "lbl_startreward_title");
        return frame.Object.Add(new TutorialRewardOverlayPopup(make, frame));
    }

    private protected override void Take()
    {
        if (StartPresents.GiveOtherResources())
            CurrencyManager.I.PlayAddAnimations(StartPresents.OtherResources, FirstCardPosition);
    }
}
