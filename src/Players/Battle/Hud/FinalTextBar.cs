using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Texts;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>Tells the player how the battle has ended.</summary>
public sealed class FinalTextBar : Script
{
    private const float TextSize = 110, InfoSize = 40, TextHeight = 150, InfoHeight = 60, Margin = 80;

    private readonly PaperControls make;
    private readonly Label text, info;
    private readonly Animator motion;
    private bool hasWon;
    private Team winner = Team.You;

    /// <param name="make">Of the battle's world.</param>
    /// <param name="card">Its rectangle; it becomes as large as the texts.</param>
    public FinalTextBar(PaperControls make, RectTransform card)
    {
        this.make = make;
        make.Paint(card, "Card", () => hasWon ? winner : null, Paint, overhang: 40).Rect.Stretch();
        text = make.Text(card, "", TextSize, align: SKTextAlign.Center);
        info = make.Text(card, "", InfoSize, align: SKTextAlign.Center);
        motion = PaperMotion.Panel(card, "Show", "Hide");
        card.Object.Get<CanvasGroup>()!.Alpha = 0;
    }

    /// <param name="winner">His side.</param>
    /// <param name="why">May be empty.</param>
    public void Show(Side winner, string why)
    {
        hasWon = MultiplayerStuff.Exists ? winner == MultiplayerStuff.I.OwnLocation.Side : RoundController.I.GetArcher(winner, 0).IsPlayer;
        this.winner = RoundController.I.GetArcher(winner, 0).Team;
        (text.Text, info.Text) = (Localization.Get(hasWon ? "lbl_youWin" : "lbl_youLose"), why);
        text.Color = info.Color = hasWon ? make.World.Ink : make.World.Tone(0);
        Fit();
        motion.SetTrigger("Show");
        SoundManager.PlayEnding(hasWon ? "WinTheme" : "LoseTheme");
    }

    private void Fit()
    {
        float below = info.Text == "" ? 0 : InfoHeight;
        Object.Rect.SetSize(new(MathF.Max(text.PreferredWidth, info.PreferredWidth) + 2 * Margin, TextHeight + below));
        text.Rect.Stretch(bottom: below);
        info.Rect.Stretch(bottom: 20, top: TextHeight - 20);
    }

    /// <summary>Pale, in the winner's colour, for who has won; dark paper for who has lost. Gold is only what can be pressed.</summary>
    private static void Paint(Paper p, System.Numerics.Vector2 size, Team? won) => CardParts.Card(
        p, Shape.Box(0, 0, size.X, size.Y, 28), won?.Color ?? p.World.Tone(5), 10, won is null ? p.World.Tone(7) : null);
}
