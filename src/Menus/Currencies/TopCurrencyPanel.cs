using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>Resource counter in the top bar. Counts up when received amounts fly to it.</summary>
public sealed class TopCurrencyPanel : UIScript, ICurrencyPanel
{
    private const int IconCount = 12, CountSteps = 10;
    private const float FlightTime = 1, StepTime = 0.1f;

    private readonly ResourceCounter counter;

    /// <summary>Final amount of the running count-up animation, or null if none is running.</summary>
    private long? targetAmount;

    private TopCurrencyPanel(ResourceCounter counter)
    {
        this.counter = counter;
        counter.PlusClicked += () => ShopScreen.GoTo(ResourceType);
    }

    public event Action? Clicked { add => counter.Clicked += value; remove => counter.Clicked -= value; }

    public RectTransform TooltipRoot => counter.Icon;

    public RectTransform Card => Object.Rect;

    public ResourceType ResourceType => counter.Resource;

    /// <summary>Whether the plus button is visible. Has no effect if the shop doesn't sell the resource.</summary>
    public bool HasPlus { set => counter.HasPlus = value; }

    /// <summary>Creates a counter. It has a plus button if the shop sells the resource.</summary>
    public static TopCurrencyPanel Build(PageMaker make, RectTransform parent, ResourceType resource)
    {
        var counter = ResourceCounter.Build(make, parent, resource, ShopScreen.Sells(resource));
        return counter.Object.Add(new TopCurrencyPanel(counter));
    }

    /// <summary>Displays an amount and stops any running count-up animation.</summary>
    public void SetValue(int value)
    {
        StopCounting();
        counter.Amount = value;
    }

    public void PlayAddAnimation(Vector3 from, int amount, float delay = 0)
    {
        if (!Object.IsActive) return;
        StopCounting();
        StartRoutine(CountUp(from, amount, delay));
    }

    public void ShowNotEnough() => counter.ShowNotEnough();

    protected override void OnEnabled()
    {
        CurrencyManager.I.Register(this);
        UIPooldObjects.FlightsCancelled += StopCounting;
    }

    protected override void OnDisabled()
    {
        if (CurrencyManager.Exists) CurrencyManager.I.Unregister(this);
        UIPooldObjects.FlightsCancelled -= StopCounting;
    }

    private void StopCounting()
    {
        StopAllRoutines();
        if (targetAmount is { } final) counter.Amount = final;
        targetAmount = null;
    }

    private IEnumerator CountUp(Vector3 from, int amount, float delay)
    {
        long final = counter.Amount;
        targetAmount = final;
        counter.Amount = final - amount;
        if (delay > 0) yield return Wait.Seconds(delay);

        if (ResourceSounds.Of(ResourceType) is { } sound) SoundManager.PlaySound(sound);
        UIPooldObjects.I.FlyResources(Sprites.Get($"Flying/{ResourceType}"), IconCount, amount, from, counter.Icon, FlightTime);
        yield return Wait.Seconds(FlightTime);

        for (int i = 0; i < CountSteps; i++)
        {
            counter.Amount += amount / CountSteps;
            yield return Wait.Seconds(StepTime);
        }
        StopCounting();
    }
}
