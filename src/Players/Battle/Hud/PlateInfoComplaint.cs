using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>Message that thanks the player for reporting the opponent. Shown in front of the rest of the HUD.</summary>
public sealed class PlateInfoComplaint : Script
{
    private const float ShowTime = 5;
    private const float Height = 84, Margin = 40;

    private readonly Label text;
    private readonly Animator animator;

    /// <param name="make">Factory for the page elements.</param>
    /// <param name="card">Rectangle of the object that the message is added to. Its width is adjusted to the text.</param>
    public PlateInfoComplaint(PageMaker make, RectTransform card)
    {
        make.Paper.Card(card).Stretch();
        text = make.Text(card, "lbl_complaint_thanks", align: SKTextAlign.Center);
        text.Rect.Stretch();
        card.SetHeight(Height);
        animator = PaperMotion.Panel(card, "Show", "Hide");
        card.Object.Get<CanvasGroup>()!.Alpha = 0;
    }

    public void Show()
    {
        Object.Rect.SetWidth(text.PreferredWidth + 2 * Margin);
        Transform.BringToFront();
        animator.SetTrigger("Show");
        StopAllRoutines();
        RunDelayed(ShowTime, () => animator.SetTrigger("Hide"));
    }
}
