using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Ui;

namespace Kelthorn.Menus;

/// <summary>
/// Asks the player to rate the game on a web page, and shows the gems they have received for being asked. <see cref="Setup"/> takes the
/// number of gems.
/// </summary>
public sealed class RatingOverlayPopup : StandardOverlayPopup
{
    private const float AmountSize = 66;

    private readonly Label amount;
    private int gems;

    private RatingOverlayPopup(PopupFrame frame, Label amount, Button rate, Button later) : base(frame)
    {
        this.amount = amount;
        OnClick(rate, Rate);
        OnClick(later, Close);
        frame.Closed = Close;
    }

    public static RatingOverlayPopup Build(PageMaker make, Transform? parent)
    {
        var (frame, _, answers) = OverlayPopups.BuildMessage(make, parent, "Rating", "lbl_rating_title", "lbl_rating_text");
        var row = new SceneObject("Present", frame.Card).Rect;
        row.SiblingIndex = answers.SiblingIndex;
        row.Object.Add(new HorizontalLayout { Alignment = new(0.5f) });
        var amount = make.Paper.IconLabel(row, Icon.Gem, "", AmountSize);
        var rate = make.RowButton(answers, "lbl_rating_button", gold: true);
        var later = make.RowButton(answers, "lbl_notnow");
        return frame.Object.Add(new RatingOverlayPopup(frame, amount, rate, later));
    }

    public override void Setup(object[] args)
    {
        gems = args.FirstOrDefault() as int? ?? 0;
        amount.Text = Letters.FormatNumber(gems);
    }

    public override void Hide(bool notify)
    {
        base.Hide(notify);
        if (notify && CurrencyManager.Exists) CurrencyManager.I.PlayAddAnimations([(ResourceType.Gems, gems)]);
    }

    private void Rate()
    {
        ProfileManager.Profile.RatingPopupApply = true;
        SaveProvider.Save(withCloud: true);
        Close();
        Stage.Platform.OpenAddress(RatingPrompt.PageAddress);
    }
}
