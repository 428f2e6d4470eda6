using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.Menus;

/// <summary>
/// Base class for popups that reveal rewards on cards that flip over while confetti falls. The player collects the rewards by clicking the
/// button or anywhere else.
/// </summary>
public abstract class PresentsOverlayPopup : StandardOverlayPopup
{
    private const float TextTop = 132, TextWidth = 1400, TextHeight = 48, TextSize = 30;
    private const float TakeWidth = 432, TakeHeight = 112, TakeTop = 930, TakeSize = 48;

    /// <summary>
    /// Time after opening during which clicks are ignored, in seconds. Otherwise, a click meant for the page below could close the popup
    /// before the player has seen it.
    /// </summary>
    private const float ClickGuardSeconds = 1;

    private readonly RewardCardRow cards;
    private double shownAt;

    private protected PresentsOverlayPopup(PageMaker make, PopupFrame frame, string textKey) : base(frame)
    {
        Confetti.Build(make.World, frame.Card, Style.H).Transform.SendToBack();
        cards = new(make, frame.Card);
        var text = make.Text(frame.Card, textKey, TextSize, make.World.Tone(1), SKTextAlign.Center);
        text.Rect.Place((Style.W - TextWidth) / 2, TextTop, TextWidth, TextHeight);

        var take = make.Button(frame.Card, "lbl_take", gold: true, size: TakeSize);
        take.Rect.Place((Style.W - TakeWidth) / 2, TakeTop, TakeWidth, TakeHeight);
        OnClick(take, TakeAll);
        frame.AnywhereButton!.Clicked += TakeAll;
        frame.Closed = TakeAll;
    }

    /// <summary>Centre of the first card, in canvas world space.</summary>
    protected Vector3 FirstCardPosition => cards.Cards[0].Transform.Position;

    private protected abstract IEnumerable<Prize> Presents { get; }

    public override void Show()
    {
        cards.SetEqualCards([.. Presents.Select(static prize => new PrizeCard.Face(prize))]);
        base.Show();
        cards.TurnAll();
        shownAt = Time.InputNow;
    }

    /// <summary>Called when the player collects the rewards. The popup closes afterwards.</summary>
    private protected abstract void Take();

    private void TakeAll()
    {
        if (!IsShown || Time.InputNow < shownAt + ClickGuardSeconds) return;
        Take();
        Close();
    }
}
