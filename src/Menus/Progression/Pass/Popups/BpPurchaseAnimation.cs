using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Progression;

/// <summary>
/// Animation that celebrates the purchase of a battle pass. Plays on top of the battle pass page, before the unlocked rewards are revealed.
/// </summary>
public sealed class BpPurchaseAnimation : UIScript
{
    /// <summary>Time until the animation begins to fade out, in seconds.</summary>
    private const float DelayBeforeClose = 1.6f;

    private const float AppearSeconds = 0.45f, FadeOutSeconds = 0.25f;
    private const float LightSize = 860, TicketSize = 340;

    /// <summary>Initial scale of the ticket and the light behind it.</summary>
    private const float StartScale = 0.2f;

    /// <summary>Angle by which the ticket and the light behind it rotate, in degrees.</summary>
    private const float TurnDegrees = 30;

    private readonly CanvasGroup group;
    private readonly RectTransform light, ticket;
    private readonly Label name;

    private BpPurchaseAnimation(CanvasGroup group, RectTransform light, RectTransform ticket, Label name) =>
        (this.group, this.light, this.ticket, this.name) = (group, light, ticket, name);

    /// <summary>Creates the animation. It is hidden until it plays, and then covers its parent.</summary>
    public static BpPurchaseAnimation Build(PageMaker make, RectTransform parent)
    {
        var place = new SceneObject("Purchase", parent);
        place.Rect.Stretch();
        var group = place.Add<CanvasGroup>();
        var night = make.Paper.Paint(
            place.Rect, "Night", static (p, s) => p.Fill(p.World.Tone(7.7f).WithAlpha(215), Shape.Box(0, 0, s.X, s.Y)), "purchase night", overhang: 0);
        night.Rect.Stretch();

        var light = make.Paper.Paint(place.Rect, "Light", static (p, s) =>
        {
            for (int sheet = 3; sheet >= 0; sheet--)
            {
                float r = s.X * (0.15f + 0.06f * sheet);
                p.Fill(Rarity.Worlds[3].Tone(sheet), Halo.GetOutline(Shape.P(s.X / 2, s.Y / 2), r, r, 3, sheet * 0.5f));
            }
        }, "purchase light").Rect;
        light.SizeDelta = new(LightSize);

        var ticket = make.Paper.Icon(place.Rect, Icon.Ticket).Rect;
        ticket.SizeDelta = new(TicketSize);
        var name = make.Text(place.Rect, "lbl_battlepass_buy_basic", 66, make.World.Tone(0), SKTextAlign.Center);
        name.Rect.AnchoredPosition = new(0, -LightSize / 2);
        name.Rect.SizeDelta = new(LightSize, 90);

        place.SetActive(false);
        return place.Add(new BpPurchaseAnimation(group, light, ticket, name));
    }

    /// <summary>Plays the animation.</summary>
    /// <param name="isPremium">Whether the player has bought the premium pass rather than the basic one.</param>
    /// <param name="isBasePurchased">Whether the player already owned the basic pass before this purchase.</param>
    public IEnumerator Show(bool isPremium, bool isBasePurchased)
    {
        Object.SetActive(true);
        Transform.BringToFront();
        PlaySound(isPremium, isBasePurchased);
        LocalizationItem.Set(name, isPremium ? "lbl_battlepass_buy_premium" : "lbl_battlepass_buy_basic");

        this.Tween(0, 1, AppearSeconds, progress =>
        {
            group.Alpha = MathF.Min(1, progress * 2);
            light.LocalScale = ticket.LocalScale = new(float.Lerp(StartScale, 1, progress));
            ticket.LocalAngle = TurnDegrees * (1 - progress);
        }, Ease.OutBack);
        this.Tween(0, TurnDegrees, DelayBeforeClose + FadeOutSeconds, angle => light.LocalAngle = angle, Ease.Linear);

        yield return Wait.Seconds(DelayBeforeClose);
        this.Tween(1, 0, FadeOutSeconds, alpha => group.Alpha = alpha);
        yield return Wait.Seconds(FadeOutSeconds);
        Object.SetActive(false);
    }

    private static void PlaySound(bool isPremium, bool isBasePurchased)
    {
        if (!isPremium) SoundManager.PlaySound("BattlePassPurchase");
        else SoundManager.PlaySound(isBasePurchased ? "BattlePassUpgradePremium" : "BattlePassPremiumPurchase");
    }
}
