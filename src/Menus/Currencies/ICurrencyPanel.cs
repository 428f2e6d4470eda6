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

    /// <summary>Shows a received amount flying to the counter, and counts up to the new total.</summary>
    /// <param name="from">Start position in canvas world space.</param>
    /// <param name="amount">Amount that has already been added to the profile.</param>
    /// <param name="delay">
    /// Time before the animation starts, in seconds. Until then, the counter shows the total without the amount.
    /// </param>
    void PlayAddAnimation(Vector3 from, int amount, float delay = 0);

    /// <summary>Tells the player that they don't have enough of the resource.</summary>
    void ShowNotEnough();
}
