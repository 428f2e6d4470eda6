using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Rewards;

namespace Kelthorn.Menus;

/// <summary>What the <see cref="CurrencyManager"/> knows of a counter.</summary>
public interface ICurrencyPanel
{
    event Action? Clicked;

    /// <summary>Where the tips about it point to.</summary>
    RectTransform TooltipRoot { get; }

    RectTransform Card { get; }

    ResourceType ResourceType { get; }

    /// <summary>Lets an amount that the player has already got fly in.</summary>
    /// <param name="from">A place in the world.</param>
    /// <param name="delay">Seconds until it starts; the counter leaves the amount out as long.</param>
    void PlayAddAnimation(Vector3 from, int amount, float delay = 0);

    void ShowNotEnough();
}
