using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>
/// Asks new players for their name and offers a coin reward for entering it. <see cref="Setup"/> takes two arguments: a callback that
/// receives the entered name, and the number of coins.
/// </summary>
public sealed class FirstNameInputOverlayPopup : NameInputOverlayPopup
{
    private const float CoinsSize = 40;

    private readonly Label coins;

    private FirstNameInputOverlayPopup(PopupFrame frame, Label coins, TextField name, Painting portrait, Button ok) : base(frame, name, portrait, ok)
    {
        this.coins = coins;
        frame.Closed = BottomMainUI.AskToQuit;
    }

    public static new FirstNameInputOverlayPopup Build(PageMaker make, Transform? parent)
    {
        var frame = PopupFrame.Build(make, (RectTransform)parent!, "FirstNameInput", "lbl_name_title", 720, hasCloseButton: false);
        var offer = new SceneObject("Offer", frame.Card).Rect;
        offer.Object.Add(new HorizontalLayout { Spacing = 26, Alignment = new(0, 0.5f) });
        make.MultilineText(offer, "lbl_name_text").Object.Add(new LayoutElement { PreferredWidth = 0, FlexWeight = 1 });
        var coins = make.Paper.IconLabel(offer, Icon.Coin, "", CoinsSize);
        var (name, portrait, ok) = BuildCard(make, frame);
        return frame.Object.Add(new FirstNameInputOverlayPopup(frame, coins, name, portrait, ok));
    }

    public override void Setup(object[] args)
    {
        NameEntered = args.ElementAtOrDefault(0) as Action<string>;
        InitialName = ProfileManager.Profile.IsTutorCompleted ? ProfileManager.Profile.PlayerName : "";
        coins.Text = args.ElementAtOrDefault(1) is int amount ? NumberFormatHelper.Format(amount) : "";
    }
}
