using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Tells the player at the beginning who shoots first.</summary>
public sealed class TurnTextBar : Script
{
    private const float ShowTime = 2;
    private const float Height = 84, Margin = 48;

    private readonly Label text;
    private readonly Animator motion;
    private Team first = Team.You;

    /// <param name="make">Of the battle's world.</param>
    /// <param name="card">Its rectangle; it becomes as wide as the text.</param>
    public TurnTextBar(PaperControls make, RectTransform card)
    {
        make.Paint(card, "Card", (p, size) => Parts.Card(p, Shape.Box(0, 0, size.X, size.Y, Style.Round), first.Color), state: () => first, overhang: 30).Rect.Stretch();
        text = make.Text(card, "", 40, align: SkiaSharp.SKTextAlign.Center);
        text.Rect.Stretch();
        card.SetHeight(Height);
        motion = PaperMotion.Panel(card, "Show", "Hide");
        card.Object.Get<CanvasGroup>()!.Alpha = 0;
    }

    public void Show()
    {
        if (!MultiplayerStuff.Exists) return;
        first = MultiplayerStuff.I.OwnLocation.Side == Side.Left ? Team.You : Team.Rival;
        text.Text = Localization.Get(first == Team.You ? "turn_you" : "turn_oppo");
        Object.Rect.SetWidth(text.PreferredWidth + 2 * Margin);
        motion.SetTrigger("Show");
        RunDelayed(ShowTime, Hide);
    }

    public void Hide() => motion.SetTrigger("Hide");
}
