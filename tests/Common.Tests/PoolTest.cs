/*
 * Checks the order in which ObjectPool hands out items and when it resets them, using an item that
 * records its calls as letters.
 */
using Morvek.Common.Pool;

namespace Morvek.Common.Tests;

public sealed class PoolTest
{
    private sealed class Item(int number) : IPoolable
    {
        public int Number => number;
        public bool Exists { get; set; } = true;
        public string Calls { get; private set; } = "";
        public void Reinit() => Calls += "R";
        public void CleanUp() => Calls += "C";
        public bool IsExist() => Exists;
    }

    [Test]
    public void ItemsAreResetAndTheLatestIsReusedFirst()
    {
        int createdCount = 0;
        var pool = new ObjectPool<Item>(() => new Item(++createdCount));
        pool.Precreate(3);
        var items = new[] { pool.Get(), pool.Get(), pool.Get(), pool.Get() };
        // Precreate cleans up items 1 to 3, and Get takes the last one first and reinitialises it.
        // Item 4 is created on demand, so it has no "C".
        Assert.That(items.Select(item => $"{item.Number}{item.Calls}"), Is.EqualTo(new[] { "3CR", "2CR", "1CR", "4R" }));

        foreach (var item in items) pool.Release(item);
        // These two were released last and would come first, so Get has to skip both to reach
        // items[1].
        items[3].Exists = items[2].Exists = false;

        Assert.That(pool.Get(), Is.SameAs(items[1]), "destroyed items are dropped");
        List<Item> disposed = [];
        pool.Clear(disposed.Add);
        Assert.That(disposed, Is.EqualTo(new[] { items[0] }));
        Assert.That(pool.Get().Number, Is.EqualTo(5));
    }
}
