namespace Kelthorn.Engine;

/// <summary>
/// The components that receive a particular callback, such as <see cref="Component.OnFrame"/>, in calling order. Components can be added
/// and removed while the callbacks run.
/// </summary>
internal sealed class CallList
{
    /// <summary>
    /// The components in calling order. A component that is removed while the callbacks run is replaced with null until the run ends.
    /// </summary>
    private readonly List<(int Order, Component? Component)> items = [];

    /// <summary>Components that were added while the callbacks were running. They are called from the next run onwards.</summary>
    private readonly List<Component> addedDuringRun = [];

    private bool isRunning, hasRemovedItems;

    public void Add(Component component)
    {
        if (isRunning)
        {
            addedDuringRun.Add(component);
            return;
        }

        // Binary search for the position: first by order, then by age.
        int order = UpdateCallbacks.Of(component.GetType()).Order;
        int low = 0;
        int high = items.Count;
        while (low < high)
        {
            int middle = (low + high) / 2;
            var (theirOrder, other) = items[middle];
            if (theirOrder < order || (theirOrder == order && other!.CreationNumber < component.CreationNumber))
                low = middle + 1;
            else high = middle;
        }
        items.Insert(low, (order, component));
    }

    public void Remove(Component component)
    {
        if (addedDuringRun.Remove(component)) return;
        int index = items.FindIndex(item => item.Component == component);
        if (index < 0) return;
        if (isRunning)
        {
            items[index] = (items[index].Order, null);
            hasRemovedItems = true;
        }
        else items.RemoveAt(index);
    }

    /// <summary>Runs a callback for each component, in order. Exceptions are logged and don't stop the remaining calls.</summary>
    public void Run(Action<Component> callback)
    {
        isRunning = true;
        for (int i = 0; i < items.Count; i++)
        {
            if (items[i].Component is not { } component) continue;
            try { callback(component); }
            catch (Exception error) { Log.Exception(error, component); }
        }
        isRunning = false;

        if (hasRemovedItems) items.RemoveAll(item => item.Component is null);
        hasRemovedItems = false;
        foreach (var component in addedDuringRun) Add(component);
        addedDuringRun.Clear();
    }
}
