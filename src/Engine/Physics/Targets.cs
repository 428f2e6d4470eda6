namespace Kelthorn.Engine;

/// <summary>
/// The colliders that only queries can find. The result for the last layer mask is cached, because searches make thousands of queries with
/// the same mask.
/// </summary>
internal sealed class Targets
{
    private readonly List<Collider> all = [];
    private long seenMoves;

    // The colliders on the last requested layers. They are outdated if any object has changed its layer since.
    private readonly List<Collider> asked = [];
    private int mask;
    private long seenLayers = -1;

    public void Add(Collider target)
    {
        all.Add(target);
        seenLayers = -1;
    }

    public void Remove(Collider target)
    {
        all.Remove(target);
        seenLayers = -1;
    }

    /// <summary>Moves the colliders to the positions of their objects.</summary>
    /// <param name="guard">Calls a method for a component and handles exceptions.</param>
    public void Follow(Action<Component, Action<Component>> guard)
    {
        if (seenMoves == Transform.Moves) return;
        for (int i = all.Count - 1; i >= 0; i--)                   // backwards, because a collider can remove itself from the list here
            if (all[i].SeenVersion != all[i].Transform.Version) guard(all[i], static it => ((Collider)it).Follow());
        seenMoves = Transform.Moves;
    }

    /// <summary>Returns the colliders on the layers of a mask. The list is only valid until the next call.</summary>
    public List<Collider> On(int layers)
    {
        if (mask == layers && seenLayers == SceneObject.LayerChanges) return asked;
        mask = layers;
        seenLayers = SceneObject.LayerChanges;
        asked.Clear();
        foreach (var target in all)
            if ((layers & 1 << target.Object.Layer) != 0) asked.Add(target);
        return asked;
    }
}
