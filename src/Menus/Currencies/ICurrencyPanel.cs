using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Rewards;

namespace Kelthorn.Menus;

/// <summary>A resource counter in the top bar. Visible counters are registered with the <see cref="CurrencyManager"/>.</summary>
public interface ICurrencyPanel
{
    event Action? Clicked;

    /// <summary>Element that the counter's tooltips point to.</summary>
    RectTransform TooltipRoot { get; }

    /// <summary>Rectangle of the whole counter.</summary>
    RectTransform Card { get; }

    ResourceType ResourceType { get; }

    /// <summary>Animates a received amount flying to the counter, which then counts up to the new total.</summary>
    /// <param name="from">Start position in canvas world space.</param>
    /// <param name="amount">Received amount, which must already be in the profile.</param>
    /// <param name="delay">Time before the animation starts, in seconds. Until then, the counter shows the previous total.</param>
    void PlayAddAnimation(Vector3 from, int amount, float delay = 0);

    /// <summary>Tells the player that they don't have enough of the resource.</summary>
    void ShowNotEnough();
}
