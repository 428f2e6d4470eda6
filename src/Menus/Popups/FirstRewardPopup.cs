using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Tutorial;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>Shows new players the special arrows they start with.</summary>
public sealed class FirstRewardPopup : PresentsOverlayPopup
{
    private FirstRewardPopup(PageMaker make, PopupFrame frame) : base(make, frame, "lbl_startarrows_text") { }

    public static event Action? OkClicked;

    private protected override IEnumerable<Prize> Presents =>
        StartPresents.Arrows.Select(static arrow => RewardFace.PrizeOf(new ArrowRewardData(arrow, RarityType.Normal)));

    public static FirstRewardPopup Build(PageMaker make, Transform? parent)
    {
        var frame = PopupFrame.BuildWithoutCard(make, (RectTransform)parent!, nameof(FirstRewardPopup), "lbl_startarrows_title");
        return frame.Object.Add(new FirstRewardPopup(make, frame));
    }

    private protected override void Take() => OkClicked.Raise();
}
