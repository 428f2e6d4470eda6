namespace Kelthorn.Engine;

/// <summary>The components that want one kind of call, in order; it may change while the calls are made.</summary>
internal sealed class CallList
{
    private readonly List<(int Order, Component? Component)> items = [];
    private readonly List<Component> newcomers = [];
    private bool running, holes;

    public void Add(Component component)
    {
        if (running) { newcomers.Add(component); return; }
        int order = CallKinds.Of(component.GetType()).Order, low = 0, high = items.Count;
        while (low < high)
        {
            int middle = (low + high) / 2;
            var (theirOrder, other) = items[middle];
            if (theirOrder < order || (theirOrder == order && other!.CreationNumber < component.CreationNumber)) low = middle + 1;
            else high = middle;
        }
        items.Insert(low, (order, component));
    }

    public void Remove(Component component)
    {
        if (newcomers.Remove(component)) return;
        int at = items.FindIndex(item => item.Component == component);
        if (at < 0) return;
        if (running) { items[at] = (items[at].Order, null); holes = true; }
        else items.RemoveAt(at);
    }

    public void Run(Action<Component> call)
    {
        running = true;
        for (int i = 0; i < items.Count; i++)
        {
            if (items[i].Component is not { } component) continue;
            try { call(component); }
            catch (Exception error) { Log.Exception(error, component); }
        }
        running = false;
        if (holes) items.RemoveAll(item => item.Component is null);
        holes = false;
        foreach (var component in newcomers) Add(component);
        newcomers.Clear();
    }
}
