namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// All patches and materials. A line reads "Name x4 loud -10 room box .1: layer | layer"; indented lines below are more layers.
/// The same name again is the next version of that sound. "material name = ratio:gain:ring ..." tells how a struck body rings.
/// </summary>
internal sealed class SoundBook
{
    private readonly Dictionary<string, List<Patch>> patches = [];
    private readonly Dictionary<string, Partial[]> materials = [];

    /// <summary>Sounds, instruments and the small things that they use.</summary>
    public IReadOnlyCollection<string> Names => patches.Keys;

    /// <summary>What the game plays: its names have a capital or an underscore.</summary>
    public IEnumerable<string> Effects => patches.Keys.Where(n => char.IsUpper(n[0]) || n.Contains('_'));

    /// <summary>All patches of a name; an instrument has one.</summary>
    public IReadOnlyList<Patch> this[string name] => patches[name];

    /// <summary>All .sounds files of a folder, in the order of their names. Any slip in them is an error that names the place.</summary>
    public static SoundBook Load(string folder)
    {
        var book = new SoundBook();
        foreach (var file in Directory.GetFiles(folder, "*.sounds").Order(StringComparer.Ordinal))
        {
            book.Read(Path.GetFileName(file), File.ReadAllText(file));
        }
        book.Check();
        return book;
    }

    public bool Has(string name) => patches.ContainsKey(name);

    /// <summary>How many versions there are of a sound: each of its patches may give several.</summary>
    public int Versions(string name) => patches[name].Sum(p => p.Versions);

    /// <summary>The patch that gives a version, from 1.</summary>
    public Patch Version(string name, int version) => patches[name].SelectMany(p => Enumerable.Repeat(p, p.Versions)).ElementAt(version - 1);

    public Partial[] Material(string name) => materials[name];

    public void Read(string file, string text)
    {
        Patch? patch = null;
        foreach (var line in BookLine.Read(file, text)) line.Parse(words => ReadLine(line, words, ref patch));
    }

    /// <summary>Looks up every name that a patch uses, so that a slip shows now and not in a battle.</summary>
    public void Check()
    {
        var sound = new HashSet<Patch>();
        foreach (var patch in patches.Values.SelectMany(p => p)) Check(patch, sound, []);
    }

    private void ReadLine(BookLine line, BookWords words, ref Patch? patch)
    {
        if (words.Ahead == "material")
        {
            ReadMaterial(words);
            return;
        }
        string layers = line.Text;
        if (!line.IsIndented)
        {
            int colon = layers.IndexOf(':');
            if (colon < 0) throw new FormatException("a ':' is missing after the head of the sound");
            patch = AddPatch(new(layers[..colon]));
            layers = layers[(colon + 1)..];
        }
        if (patch == null) throw new FormatException("these layers belong to no sound");
        foreach (var layer in layers.Split('|').Where(l => !string.IsNullOrWhiteSpace(l))) patch.Layers.Add(new(line, layer));
    }

    private Patch AddPatch(BookWords head)
    {
        var patch = new Patch(head.Next());
        patch.ReadHead(head);
        if (!patches.TryGetValue(patch.Name, out var versions)) patches[patch.Name] = versions = [];
        versions.Add(patch);
        return patch;
    }

    private void ReadMaterial(BookWords words)
    {
        words.Expect("material");
        string name = words.Next();
        words.Expect("=");
        List<Partial> partials = [];
        while (!words.IsAtEnd) partials.Add(Partial.Read(words.Next()));
        materials[name] = [.. partials];
    }

    private void Check(Patch patch, HashSet<Patch> sound, HashSet<Patch> users)
    {
        if (sound.Contains(patch)) return;
        users.Add(patch);
        foreach (var layer in patch.Layers)
        {
            if (layer.Source == "body" && !materials.ContainsKey(layer.Name)) throw layer.Line.CreateError($"no material is called '{layer.Name}'");
            if (layer.Source != "use") continue;
            if (!patches.TryGetValue(layer.Name, out var used)) throw layer.Line.CreateError($"no sound or instrument is called '{layer.Name}'");
            if (used.Any(users.Contains)) throw layer.Line.CreateError($"'{layer.Name}' uses itself");
            foreach (var version in used) Check(version, sound, users);
        }
        users.Remove(patch);
        sound.Add(patch);
    }
}
