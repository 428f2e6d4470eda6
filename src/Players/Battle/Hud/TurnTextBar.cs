using System.Collections;
using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Texts;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>Short message about a turn, such as who shoots first or that time has run out.</summary>
public sealed class TurnTextBar : Script
{
    /// <summary>How long a message is shown, in seconds.</summary>
    private const float ShowTime = 2;

    /// <summary>How long a message with a second line is shown, in seconds.</summary>
    private const float LongShowTime = 3;

    private const float Height = 84, InfoSize = 30, InfoHeight = 44, Margin = 48;

    private readonly Label text, info;
    private readonly Animator animator;
    private Team team = Team.You;
    private bool isShown;

    /// <param name="make">Factory for the controls.</param>
    /// <param name="card">Rectangle of the object that the message is added to. It is resized to fit the text.</param>
    public TurnTextBar(PaperControls make, RectTransform card)
    {
        make.Paint(card, "Card", () => team.Color, DrawCard, overhang: 30).Rect.Stretch();
        text = make.Text(card, "", 40, align: SKTextAlign.Center);
        info = make.Text(card, "", InfoSize, align: SKTextAlign.Center);
        info.Rect.Stretch(top: Height - 16, bottom: 12);

        animator = PaperMotion.Panel(card, "Show", "Hide");
        card.Object.Get<CanvasGroup>()!.Alpha = 0;

        static void DrawCard(Paper p, Vector2 size, SKColor strip) =>
            CardParts.Card(p, Shape.Box(0, 0, size.X, size.Y, Style.CornerRadius), strip);
    }

    /// <summary>Shows who shoots first. This is always the player on the left.</summary>
    public void ShowFirst()
    {
        if (!MultiplayerStuff.Exists) return;
        if (MultiplayerStuff.I.OwnLocation.Side == Side.Left) Show("turn_you", Team.You);
        else Show("turn_oppo", Team.Rival);
    }

    /// <summary>Shows a message for a few seconds.</summary>
    /// <param name="key">Localisation key of the message.</param>
    /// <param name="cardTeam">Team whose colour is used for the message background.</param>
    /// <param name="infoKey">Localisation key of a second line, or null for none.</param>
    public void Show(string key, Team cardTeam, string? infoKey = null)
    {
        team = cardTeam;
        isShown = true;
        text.Text = Localization.Get(key);
        info.Text = infoKey is null ? "" : Localization.Get(infoKey);

        float infoHeight = infoKey is null ? 0 : InfoHeight;
        Object.Rect.SetSize(new(MathF.Max(text.PreferredWidth, info.PreferredWidth) + 2 * Margin, Height + infoHeight));
        text.Rect.Stretch(bottom: infoHeight);

        animator.SetTrigger("Show");
        StartRoutine(HideAfter(infoKey is null ? ShowTime : LongShowTime));
    }

    public void Hide()
    {
        if (isShown) animator.SetTrigger("Hide");
        isShown = false;
    }

    /// <summary>
    /// Hides the message after a delay in real time. Game time stops if the connection is lost, and the connection message needs the same
    /// space.
    /// </summary>
    private IEnumerator HideAfter(float seconds)
    {
        yield return Wait.RealSeconds(seconds);
        Hide();
    }
}
