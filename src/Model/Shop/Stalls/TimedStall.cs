using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Shop;

/// <summary>
/// A shop section that gets new lots at regular intervals. Time also passes while the game is closed. The next call to <see
/// cref="CheckTimer"/> then replaces the expired lots.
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

    /// <summary>Raised after all lots have been replaced. The section may be empty now.</summary>
    public event Action? SectionReset;

    /// <summary>
    /// Raised when a lot may have changed, for example because it was sold. Passes the index of the lot and its new state.
    /// </summary>
    public event Action<int, ShopLot>? LotChanged;

    /// <summary>Raised once a second while the timer runs, with the time until the section gets new lots.</summary>
    public event Action<TimeSpan>? TimerTick;

    /// <summary>How long lots stay for sale.</summary>
    public TimeSpan Period { get; }

    /// <summary>Whether the lots have expired. <see cref="CheckTimer"/> replaces them.</summary>
    public bool IsResetDue => TimeLeft <= TimeSpan.Zero;

    /// <summary>Time until the section gets new lots. Zero or less if they are due.</summary>
    public TimeSpan TimeLeft
    {
        get
        {
            // If the clock was wrong, the period may start in the future. Let it start now, so that it doesn't last longer than usual.
            var start = TimeManager.ClampToNow(LastReset);
            if (start != LastReset) LastReset = start;
            return Period - (TimeManager.UtcNow - start);
        }
    }

    protected static ShopData Data => ShopState.Data;

    /// <summary>When the current lots were picked, in UTC.</summary>
    protected abstract DateTime LastReset { get; set; }

    /// <summary>Replaces the lots if they have expired.</summary>
    public void CheckTimer()
    {
        if (IsResetDue) UpdateLots();
    }

    /// <summary>
    /// Replaces the lots, even if they haven't expired. They are saved immediately, so that players can't get better ones by restarting the
    /// game.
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
    /// Starts a timer that replaces expired lots and raises <see cref="TimerTick"/>. The timer stops when the scene changes. Does nothing
    /// if the timer is already running.
    /// </summary>
    public void StartTimer()
    {
        if (!timer.IsAlive) timer = Tasks.StartAsync(RunTimer());
    }

    public void StopTimer() => timer.Stop();

    /// <summary>Picks new lots and stores them in <see cref="Data"/>.</summary>
    private protected abstract void PickLots();

    /// <summary>
    /// Returns the next block of rarities that a section sells. All blocks take turns in random order, and are then shuffled again.
    /// </summary>
    /// <param name="index">Position of the current block in <paramref name="order"/>, or -1 before the first one.</param>
    /// <param name="order">Current order of the blocks.</param>
    /// <param name="count">Number of blocks in the settings.</param>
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

    /// <summary>Raises <see cref="LotChanged"/> for every lot with the given contents.</summary>
    private void RaiseLotChanged(string content)
    {
        if (LotChanged is null) return;
        var lots = GetLots();
        for (int i = 0; i < lots.Count; i++)
            if (lots[i].LotContent == content) LotChanged.Raise(i, lots[i]);
    }
}
