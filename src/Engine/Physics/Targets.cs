namespace Kelthorn.Engine;

/// <summary>Colliders that only wait to be hit, sorted out by the layers that are asked for: a search asks a thousand times for the same.</summary>
internal sealed class Targets
{
    private readonly List<Collider> all = [], asked = [];
    private int mask;
    private long seenLayers = -1, seenMoves;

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

    /// <summary>Brings them to where their objects are.</summary>
    public void Follow(Action<Component, Action<Component>> guard)
    {
        if (seenMoves == Transform.Moves) return;
        for (int i = all.Count - 1; i >= 0; i--)                   // one that is no longer a target leaves the list
            if (all[i].SeenVersion != all[i].Transform.Version) guard(all[i], static it => ((Collider)it).Follow());
        seenMoves = Transform.Moves;
    }

    /// <summary>Those on the layers of a mask.</summary>
    public List<Collider> On(int layers)
    {
        if (mask == layers && seenLayers == SceneObject.LayerChanges) return asked;
        (mask, seenLayers) = (layers, SceneObject.LayerChanges);
        asked.Clear();
        foreach (var target in all)
            if ((layers & 1 << target.Object.Layer) != 0) asked.Add(target);
        return asked;
    }
}
