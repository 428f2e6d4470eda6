using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Shop;

/// <summary>Has other lots after a while, also while the game is closed. A new period begins when somebody looks.</summary>
public abstract class TimedStall : Stall
{
    private TaskInfo timer;

    private protected TimedStall(DynamicShopSection section) : base(section)
    {
        Period = TimeSpan.FromHours(section.Settings.Record.Timer);
        ProfileManager.ResourceChanged += resource => Announce($"{resource}");
        ProfileManager.NewSkinAdded += skin => Announce(skin.GetData().Name);
        ShopLot.AnyLotBought += lot => Announce(lot.LotContent);
    }

    /// <summary>All lots are other ones now, or there are none.</summary>
    public event Action? SectionReset;

    /// <summary>The lot at this place is sold, or its price has changed, or how many of it the player has.</summary>
    public event Action<int, ShopLot>? LotChanged;

    /// <summary>Once a second while the timer runs: how long the lots stay.</summary>
    public event Action<TimeSpan>? TimerTick;

    /// <summary>So long lots stay.</summary>
    public TimeSpan Period { get; }

    /// <summary>The lots are too old; <see cref="CheckTimer"/> brings others.</summary>
    public bool IsResetDue => TimeLeft <= TimeSpan.Zero;

    /// <summary>Not above 0 if other lots are due.</summary>
    public TimeSpan TimeLeft
    {
        get
        {
            // Once the clock was set right, a period from the future begins now and ends in time.
            var start = TimeManager.ClampToNow(LastReset);
            if (start != LastReset) LastReset = start;
            return Period - (TimeManager.UtcNow - start);
        }
    }

    protected static ShopData Data => ShopState.Data;

    /// <summary>When the lots were drawn.</summary>
    protected abstract DateTime LastReset { get; set; }

    /// <summary>Draws other lots if it is time.</summary>
    public void CheckTimer()
    {
        if (IsResetDue) UpdateLots();
    }

    /// <summary>Draws other lots in any case. They are saved, so that closing the game brings no better ones.</summary>
    public void UpdateLots()
    {
        LastReset = TimeManager.UtcNow;
        ProfileManager.ChangeItems(DrawLots);
        ProfileManager.AskForSave(withCloud: false);
        ShopState.MarkSectionUnseen(Section.SectionName);
        SectionReset.Raise();
    }

    /// <summary>Watches over the lots until the scene ends. It does no harm to ask twice.</summary>
    public void StartTimer()
    {
        if (!timer.IsAlive) timer = Tasks.StartAsync(Run());
    }

    public void StopTimer() => timer.Stop();

    private protected abstract void DrawLots();

    /// <summary>Sections go through their blocks of rarities in any order, and then in another one.</summary>
    private protected static (int Index, List<int> Order) FindNextBlock(int index, List<int> order, int count) =>
        ++index < order.Count && order[index] < count ? (index, order) : (0, [.. MathUtils.GetShuffledRange(count, 0)]);

    private IEnumerator Run()
    {
        while (true)
        {
            CheckTimer();
            TimerTick.Raise(TimeLeft);
            yield return Wait.RealSeconds(1);
        }
    }

    private void Announce(string content)
    {
        if (LotChanged is null) return;
        var lots = GetLots();
        for (int i = 0; i < lots.Count; i++)
            if (lots[i].LotContent == content) LotChanged.Raise(i, lots[i]);
    }
}
