using Kelthorn.Engine;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>How much the player has of something, on a card at the top of a page: one part of his purse. With a plus, which says that there is more to be had, it is a button.</summary>
public sealed class ResourceCounter : UIScript
{
    public const float Height = 60;

    private const float TextSize = 28, IconSize = 40, PlusSize = 26, PlusRoom = 52;

    private readonly Button? button;
    private readonly HorizontalLayout face;
    private readonly Label label;
    private Tween? counting;
    private long amount;

    private ResourceCounter(ResourceType resource, Button? button, HorizontalLayout face, RectTransform icon, Label label) =>
        (Resource, this.button, this.face, Icon, this.label) = (resource, button, face, icon, label);

    public ResourceType Resource { get; }

    /// <summary>Where flying icons land.</summary>
    public RectTransform Icon { get; }

    /// <summary>Only one with a plus can be pressed.</summary>
    public event Action Clicked
    {
        add => button?.Clicked += value;
        remove => button?.Clicked -= value;
    }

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
        var button = hasPlus ? make.Button(parent) : null;
        var card = button?.Rect ?? make.Paper.Card(parent);
        var face = button?.Object.GetInChildren<HorizontalLayout>(inactiveToo: true) ?? card.Object.Add(new HorizontalLayout());
        (face.Padding, face.Spacing, face.Alignment) = (new(14, 0, hasPlus ? 4 : 24, 0), 8, new(0, 0.5f));
        var icon = new SceneObject($"{resource}", face.Transform).Add(new Image { Sprite = Sprites.Get($"Resources/{resource}"), IsTarget = false });
        icon.Rect.SizeDelta = new(IconSize);
        var label = make.Paper.Text(face.Rect, "", TextSize);
        label.Wraps = false;
        if (hasPlus) make.Paper.Icon(face.Rect, Look.Icon.Plus).Rect.SizeDelta = new(PlusRoom, PlusSize);
        card.SizeDelta = new(0, Height);
        card.Object.Add(new LayoutElement { PreferredHeight = Height });
        var counter = card.Object.Add(new ResourceCounter(resource, button, face, icon.Rect, label));
        counter.Show(0);
        return counter;
    }

    /// <summary>Runs through the numbers in between.</summary>
    public void CountTo(long goal, float seconds, Action? onEnd = null)
    {
        counting?.Stop();
        long from = amount;
        counting = this.Tween(0, 1, seconds, way => Show(from + (long)((goal - from) * (double)way)), Ease.Linear, onEnd);
    }

    private void Show(long value)
    {
        amount = value;
        label.Text = NumberFormatHelper.Format(value);
        Object.Rect.SetWidth(face.PreferredWidth);
    }
}
