using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>How much the player has of something, on a card at the top of a page: one part of his purse. Pressed, it tells what it is good for; the plus on it leads to more.</summary>
public sealed class ResourceCounter : UIScript
{
    private readonly CounterCard card;
    private readonly Button? plus;
    private readonly UITooltipSpot notEnough;
    private Tween? counting;
    private long amount;

    private ResourceCounter(ResourceType resource, CounterCard card, Button? plus, UITooltipSpot notEnough) =>
        (Resource, this.card, this.plus, this.notEnough) = (resource, card, plus, notEnough);

    public event Action Clicked { add => card.Button.Clicked += value; remove => card.Button.Clicked -= value; }

    /// <summary>Never, if it has no plus.</summary>
    public event Action PlusClicked
    {
        add => plus?.Clicked += value;
        remove => plus?.Clicked -= value;
    }

    public ResourceType Resource { get; }

    /// <summary>Whether its plus can be seen, if it has one.</summary>
    public bool HasPlus
    {
        set
        {
            if (plus is null || plus.Object.ActiveSelf == value) return;
            plus.Object.SetActive(value);
            card.IsOpen = value;
            Show(amount);
        }
    }

    /// <summary>Where flying icons land.</summary>
    public RectTransform Icon => card.Sign;

    /// <summary>What is written now. Setting it ends a count.</summary>
    public long Amount
    {
        get => amount;
        set
        {
            counting?.Stop();
            Show(value);
        }
    }

    /// <summary>It is as wide as its number needs.</summary>
    public static ResourceCounter Build(PageMaker make, RectTransform parent, ResourceType resource, bool hasPlus = true)
    {
        var card = new CounterCard(make, parent, AddPicture, isOpen: hasPlus);
        var notEnough = card.Button.Object.Add(new UITooltipSpot { Content = TooltipContents.Key($"lbl_tooltip_notenough_{resource}"), Direction = TooltipDirection.Top });
        var counter = new ResourceCounter(resource, card, hasPlus ? card.AddPlus(make) : null, notEnough);
        card.Button.Object.Add(new UITooltipSpot { Content = Explain, Direction = TooltipDirection.Top }).OpenOn(card.Button, card.Sign);
        counter.Show(0);
        return card.Button.Object.Add(counter);

        Image AddPicture(RectTransform face) => new SceneObject($"{resource}", face).Add(new Image { Sprite = Sprites.Get($"Resources/{resource}"), IsTarget = false });

        void Explain(PageMaker make, RectTransform tip, object[] _)
        {
            TooltipContents.AddTitle(make, tip, Localization.Get($"resName_{resource}"));
            TooltipContents.AddText(make, tip, SettingsProvider.GetResourceSettings().GetDescriptionResourceByType(resource));
        }
    }

    /// <summary>Runs through the numbers in between.</summary>
    public void CountTo(long goal, float seconds, Action? onEnd = null)
    {
        counting?.Stop();
        long from = amount;
        counting = this.Tween(0, 1, seconds, way => Show(from + (long)((goal - from) * (double)way)), Ease.Linear, onEnd);
    }

    /// <summary>Says that the player has too little of it.</summary>
    public void ShowNotEnough() => UITooltipManager.I.ShowTooltip(notEnough.Id, Icon);

    private void Show(long value)
    {
        amount = value;
        card.Text = NumberFormatHelper.Format(value);
    }
}
