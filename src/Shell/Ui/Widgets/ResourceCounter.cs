using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// A card that shows how much of a resource the player has, usually at the top of a page. Clicking the card shows a description of the
/// resource. The optional plus button lets the player get more.
/// </summary>
public sealed class ResourceCounter : UIScript
{
    private readonly CounterCard card;
    private readonly Button? plus;
    private readonly UITooltipSpot notEnoughTooltip;
    private Tween? countTween;
    private long amount;

    private ResourceCounter(ResourceType resource, CounterCard card, Button? plus, UITooltipSpot notEnoughTooltip) =>
        (Resource, this.card, this.plus, this.notEnoughTooltip) = (resource, card, plus, notEnoughTooltip);

    public event Action Clicked { add => card.Button.Clicked += value; remove => card.Button.Clicked -= value; }

    /// <summary>Raised when the plus button is clicked. Never raised if the counter was created without this button.</summary>
    public event Action PlusClicked
    {
        add => plus?.Clicked += value;
        remove => plus?.Clicked -= value;
    }

    public ResourceType Resource { get; }

    /// <summary>Whether the plus button is visible. Has no effect if the counter was created without this button.</summary>
    public bool HasPlus
    {
        set
        {
            if (plus is null || plus.Object.ActiveSelf == value) return;
            plus.Object.SetActive(value);
            card.HasTrailingContent = value;
            Show(amount);
        }
    }

    /// <summary>The resource icon on the card. Also the target of icons that fly to the counter.</summary>
    public RectTransform Icon => card.Icon;

    /// <summary>The displayed amount. Setting it stops a running animation.</summary>
    public long Amount
    {
        get => amount;
        set
        {
            countTween?.Stop();
            Show(value);
        }
    }

    /// <summary>Creates a counter that shows 0. Its width adjusts to the amount.</summary>
    public static ResourceCounter Build(PageMaker make, RectTransform parent, ResourceType resource, bool hasPlus = true)
    {
        var card = new CounterCard(make, parent, AddPicture, hasTrailingContent: hasPlus);
        var notEnoughTooltip = card.Button.Object.Add(new UITooltipSpot
        {
            Content = TooltipContents.Key($"lbl_tooltip_notenough_{resource}"), Direction = TooltipDirection.Top,
        });
        var counter = new ResourceCounter(resource, card, hasPlus ? card.AddPlus(make) : null, notEnoughTooltip);
        card.Button.Object.Add(new UITooltipSpot { Content = Explain, Direction = TooltipDirection.Top }).OpenOn(card.Button, card.Icon);
        counter.Show(0);
        return card.Button.Object.Add(counter);

        Image AddPicture(RectTransform face) =>
            new SceneObject($"{resource}", face).Add(new Image { Sprite = Sprites.Get($"Resources/{resource}"), IsPointerTarget = false });

        void Explain(PageMaker make, RectTransform tip, object[] _)
        {
            TooltipContents.AddTitle(make, tip, Localization.Get($"resName_{resource}"));
            TooltipContents.AddText(make, tip, SettingsProvider.GetResourceSettings().GetDescriptionResourceByType(resource));
        }
    }

    /// <summary>Animates the displayed amount to a new value.</summary>
    public void CountTo(long target, float seconds, Action? onEnd = null)
    {
        countTween?.Stop();
        long from = amount;
        countTween = this.Tween(0, 1, seconds, progress => Show(from + (long)((target - from) * (double)progress)), Ease.Linear, onEnd);
    }

    /// <summary>Shows a tooltip saying that the player doesn't have enough of the resource.</summary>
    public void ShowNotEnough() => UITooltipManager.I.ShowTooltip(notEnoughTooltip.Id, Icon);

    private void Show(long value)
    {
        amount = value;
        card.Text = NumberFormatHelper.Format(value);
    }
}
