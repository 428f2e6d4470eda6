using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Texts;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>Message at the end of a battle that tells the player whether they have won or lost.</summary>
public sealed class FinalTextBar : Script
{
    private const float TextSize = 110, InfoSize = 40, TextHeight = 150, InfoHeight = 60, Margin = 80;

    private readonly PaperControls make;
    private readonly Label text, info;
    private readonly Animator animator;
    private bool hasWon;
    private Team winner = Team.You;

    /// <param name="make">Factory for the controls.</param>
    /// <param name="card">Rectangle of the object that the message is added to. It is resized to fit the text.</param>
    public FinalTextBar(PaperControls make, RectTransform card)
    {
        this.make = make;
        make.Paint(card, "Card", () => hasWon ? winner : null, Paint, overhang: 40).Rect.Stretch();
        text = make.Text(card, "", TextSize, align: SKTextAlign.Center);
        info = make.Text(card, "", InfoSize, align: SKTextAlign.Center);
        animator = PaperMotion.Panel(card, "Show", "Hide");
        card.Object.Get<CanvasGroup>()!.Alpha = 0;
    }

    /// <summary>Shows the result of the battle and plays the matching music.</summary>
    /// <param name="winner">Side of the winner.</param>
    /// <param name="explanation">Text that explains the result, or an empty string.</param>
    public void Show(Side winner, string explanation)
    {
        hasWon = MultiplayerStuff.Exists ? winner == MultiplayerStuff.I.OwnLocation.Side : RoundController.I.GetArcher(winner, 0).IsPlayer;
        this.winner = RoundController.I.GetArcher(winner, 0).Team;

        text.Text = Localization.Get(hasWon ? "lbl_youWin" : "lbl_youLose");
        info.Text = explanation;
        text.Color = info.Color = hasWon ? make.World.Ink : make.World.Tone(0);
        Fit();

        animator.SetTrigger("Show");
        SoundManager.PlayResultTune(hasWon ? "WinTheme" : "LoseTheme");
    }

    private void Fit()
    {
        float infoHeight = info.Text == "" ? 0 : InfoHeight;
        Object.Rect.SetSize(new(MathF.Max(text.PreferredWidth, info.PreferredWidth) + 2 * Margin, TextHeight + infoHeight));
        text.Rect.Stretch(bottom: infoHeight);
        info.Rect.Stretch(bottom: 20, top: TextHeight - 20);
    }

    /// <summary>
    /// Draws the message background: pale with a strip in the winner's colour, or dark if the player has lost. It is never gold, because
    /// that colour is reserved for buttons.
    /// </summary>
    private static void Paint(Paper p, System.Numerics.Vector2 size, Team? winningTeam) => CardParts.Card(
        p, Shape.Box(0, 0, size.X, size.Y, 28), winningTeam?.Color ?? p.World.Tone(5), 10, winningTeam is null ? p.World.Tone(7) : null);
}
