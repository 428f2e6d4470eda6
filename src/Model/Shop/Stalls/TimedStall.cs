using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Shop;

/// <summary>
/// A shop section that is restocked at regular intervals. Time also passes while the game is closed, so call <see cref="CheckTimer"/>
/// before showing the section.
/// </summary>
public abstract class TimedStall : Stall
{
    private TaskInfo timer;

    private protected TimedStall(DynamicShopSection section) : base(section)
    {
        Period = TimeSpan.FromHours(section.Settings.Record.Timer);
        ProfileManager.ResourceChanged += resource => RaiseLotChanged($"{resource}");
        ProfileManager.NewSkinAdded += skin => RaiseLotChanged(skin.GetData().Name);
        ShopLot.AnyLotBought += lot => RaiseLotChanged(lot.LotContent);
    }

    /// <summary>Raised after the section has been restocked. It may be empty now.</summary>
    public event Action? SectionReset;

    /// <summary>
    /// Raised when an item for sale may have changed, for example because it was sold. Passes the item's index and its new state.
    /// </summary>
    public event Action<int, ShopLot>? LotChanged;

    /// <summary>Raised once a second while the timer runs, with the time until the next restock.</summary>
    public event Action<TimeSpan>? TimerTick;

    /// <summary>Time between restocks.</summary>
    public TimeSpan Period { get; }

    /// <summary>Whether the section is due to be restocked. <see cref="CheckTimer"/> restocks it.</summary>
    public bool IsResetDue => TimeLeft <= TimeSpan.Zero;

    /// <summary>Time until the next restock. Zero or negative if a restock is due.</summary>
    public TimeSpan TimeLeft
    {
        get
        {
            // If the system clock was ahead, the last restock can lie in the future. Treat it as now, so that the next one isn't delayed.
            var start = TimeManager.ClampToNow(LastReset);
            if (start != LastReset) LastReset = start;
            return Period - (TimeManager.UtcNow - start);
        }
    }

    protected static ShopData Data => ShopState.Data;

    /// <summary>Time of the last restock, in UTC.</summary>
    protected abstract DateTime LastReset { get; set; }

    /// <summary>Restocks the section if it is due.</summary>
    public void CheckTimer()
    {
        if (IsResetDue) UpdateLots();
    }

    /// <summary>
    /// Restocks the section, even if it isn't due. The new items are saved immediately, so that players can't get better ones by restarting
    /// the game.
    /// </summary>
    public void UpdateLots()
    {
        LastReset = TimeManager.UtcNow;
        ProfileManager.ChangeItems(PickLots);
        ProfileManager.AskForSave(withCloud: false);
        ShopState.MarkSectionUnseen(Section.SectionName);
        SectionReset.Raise();
    }

    /// <summary>
    /// Starts a timer that restocks the section whenever it is due, and raises <see cref="TimerTick"/>. The timer stops when the scene
    /// changes. Does nothing if the timer is already running.
    /// </summary>
    public void StartTimer()
    {
        if (!timer.IsAlive) timer = Tasks.StartAsync(RunTimer());
    }

    public void StopTimer() => timer.Stop();

    /// <summary>Picks new items to sell and stores them in <see cref="Data"/>.</summary>
    private protected abstract void PickLots();

    /// <summary>
    /// Returns the index of the next rarity combination, and the shuffled order that the index refers to. Once all combinations have been
    /// used, they are shuffled again.
    /// </summary>
    /// <param name="index">Current index in <paramref name="order"/>, or -1 before the first one.</param>
    /// <param name="order">Shuffled indices of the combinations in the settings.</param>
    /// <param name="count">Number of combinations in the settings.</param>
    private protected static (int Index, List<int> Order) FindNextBlock(int index, List<int> order, int count) =>
        ++index < order.Count && order[index] < count ? (index, order) : (0, [.. MathUtils.GetShuffledRange(count, 0)]);

    private IEnumerator RunTimer()
    {
        while (true)
        {
            CheckTimer();
            TimerTick.Raise(TimeLeft);
            yield return Wait.RealSeconds(1);
        }
    }

    /// <summary>Raises <see cref="LotChanged"/> for every shop item with the given contents.</summary>
    private void RaiseLotChanged(string content)
    {
        if (LotChanged is null) return;
        var lots = GetLots();
        for (int i = 0; i < lots.Count; i++)
            if (lots[i].LotContent == content) LotChanged.Raise(i, lots[i]);
    }
}
