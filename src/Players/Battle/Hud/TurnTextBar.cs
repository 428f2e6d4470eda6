using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Tells the player at the beginning who shoots first, and later why a turn has ended without a shot.</summary>
public sealed class TurnTextBar : Script
{
    private const float ShowTime = 2;
    private const float Height = 84, Margin = 48;

    private readonly Label text;
    private readonly Animator motion;
    private Team team = Team.You;
    private bool isShown;

    /// <param name="make">Of the battle's world.</param>
    /// <param name="card">Its rectangle; it becomes as wide as the text.</param>
    public TurnTextBar(PaperControls make, RectTransform card)
    {
        make.Paint(card, "Card", () => team.Color, static (p, s, color) => Parts.Card(p, Shape.Box(0, 0, s.X, s.Y, Style.Round), color), overhang: 30).Rect.Stretch();
        text = make.Text(card, "", 40, align: SkiaSharp.SKTextAlign.Center);
        text.Rect.Stretch();
        card.SetHeight(Height);
        motion = PaperMotion.Panel(card, "Show", "Hide");
        card.Object.Get<CanvasGroup>()!.Alpha = 0;
    }

    /// <summary>The left one.</summary>
    public void ShowFirst()
    {
        if (!MultiplayerStuff.Exists) return;
        if (MultiplayerStuff.I.OwnLocation.Side == Side.Left) Show("turn_you", Team.You);
        else Show("turn_oppo", Team.Rival);
    }

    /// <param name="key">Of the text.</param>
    /// <param name="whose">The card has his colour.</param>
    public void Show(string key, Team whose)
    {
        (team, isShown) = (whose, true);
        text.Text = Localization.Get(key);
        Object.Rect.SetWidth(text.PreferredWidth + 2 * Margin);
        motion.SetTrigger("Show");
        RunDelayed(ShowTime, Hide);
    }

    public void Hide()
    {
        if (isShown) motion.SetTrigger("Hide");
        isShown = false;
    }
}
