using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Tells the player at the beginning who shoots first, and later why a turn has ended without a shot.</summary>
public sealed class TurnTextBar : Script
{
    private const float ShowTime = 2, LongShowTime = 3;
    private const float Height = 84, InfoSize = 30, InfoHeight = 44, Margin = 48;

    private readonly Label text, info;
    private readonly Animator motion;
    private Team team = Team.You;
    private bool isShown;

    /// <param name="make">Of the battle's world.</param>
    /// <param name="card">Its rectangle; it becomes as large as the texts.</param>
    public TurnTextBar(PaperControls make, RectTransform card)
    {
        make.Paint(card, "Card", () => team.Color, static (p, s, color) => CardParts.Card(p, Shape.Box(0, 0, s.X, s.Y, Style.Round), color), overhang: 30).Rect.Stretch();
        text = make.Text(card, "", 40, align: SkiaSharp.SKTextAlign.Center);
        info = make.Text(card, "", InfoSize, align: SkiaSharp.SKTextAlign.Center);
        info.Rect.Stretch(top: Height - 16, bottom: 12);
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
    /// <param name="warning">The key of what stands below it.</param>
    public void Show(string key, Team whose, string? warning = null)
    {
        (team, isShown) = (whose, true);
        (text.Text, info.Text) = (Localization.Get(key), warning is null ? "" : Localization.Get(warning));
        float below = warning is null ? 0 : InfoHeight;
        Object.Rect.SetSize(new(MathF.Max(text.PreferredWidth, info.PreferredWidth) + 2 * Margin, Height + below));
        text.Rect.Stretch(bottom: below);
        motion.SetTrigger("Show");
        StartRoutine(LeaveAfter(warning is null ? ShowTime : LongShowTime));
    }

    public void Hide()
    {
        if (isShown) motion.SetTrigger("Hide");
        isShown = false;
    }

    /// <summary>Also while the battle stands still: the note that says why needs the place.</summary>
    private IEnumerator LeaveAfter(float seconds)
    {
        yield return Wait.RealSeconds(seconds);
        Hide();
    }
}
