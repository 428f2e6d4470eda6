namespace Kelthorn.Engine;

/// <summary>
/// Components that receive a certain callback, such as <see cref="Component.OnFrame"/>, in calling order. Components can be added and
/// removed while the callbacks run.
/// </summary>
internal sealed class CallList
{
    /// <summary>
    /// The components in calling order. Those removed while the callbacks run are null until all callbacks have finished.
    /// </summary>
    private readonly List<(int Order, Component? Component)> items = [];

    /// <summary>Components that were added while the callbacks run. They are first called the next time.</summary>
    private readonly List<Component> newcomers = [];

    private bool running, holes;

    public void Add(Component component)
    {
        if (running)
        {
            newcomers.Add(component);
            return;
        }

        // Binary search for the position: first by order, then by age.
        int order = CallKinds.Of(component.GetType()).Order;
        int low = 0;
        int high = items.Count;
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
        if (running)
        {
            items[at] = (items[at].Order, null);
            holes = true;
        }
        else items.RemoveAt(at);
    }

    /// <summary>Calls all components in order. An exception is logged and doesn't stop the other calls.</summary>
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
