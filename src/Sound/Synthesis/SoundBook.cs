namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// All patches and materials that the sound files define.
/// <para>"Name x4 loud -10 room box .1: layer | layer" defines a patch. Indented lines below add more layers.</para>
/// <para>Another patch with the same name is another version of that sound.</para>
/// <para>"material name = ratio:gain:ring ..." defines how a struck object rings.</para>
/// </summary>
internal sealed class SoundBook
{
    private readonly Dictionary<string, List<Patch>> patches = [];
    private readonly Dictionary<string, Partial[]> materials = [];

    /// <summary>Names of all patches: effects, instruments and building blocks of other sounds.</summary>
    public IReadOnlyCollection<string> Names => patches.Keys;

    /// <summary>Names of the effects that the game plays. They start with a capital letter or contain an underscore.</summary>
    public IEnumerable<string> Effects => patches.Keys.Where(n => char.IsUpper(n[0]) || n.Contains('_'));

    /// <summary>All patches with the given name. An instrument has one, and an effect can have several.</summary>
    public IReadOnlyList<Patch> this[string name] => patches[name];

    /// <summary>
    /// Reads all .sounds files of a folder. Throws a <see cref="FormatException"/> with the file and line number if there is a mistake.
    /// </summary>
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

    /// <summary>Returns the total number of versions of a sound. Each of its patches can have several.</summary>
    public int Versions(string name) => patches[name].Sum(p => p.Versions);

    /// <summary>Returns the patch for a version of a sound. Versions are counted from 1.</summary>
    public Patch Version(string name, int version) => patches[name].SelectMany(p => Enumerable.Repeat(p, p.Versions)).ElementAt(version - 1);

    public Partial[] Material(string name) => materials[name];

    /// <summary>Adds the patches and materials of a file.</summary>
    /// <param name="file">File name for error messages.</param>
    /// <param name="text">Content of the file.</param>
    public void Read(string file, string text)
    {
        Patch? patch = null;
        foreach (var line in BookLine.Read(file, text)) line.Parse(words => ReadLine(line, words, ref patch));
    }

    /// <summary>
    /// Checks that all patches and materials used by layers exist. This way, a mistake shows at startup rather than during a battle.
    /// </summary>
    public void Check()
    {
        var checkedPatches = new HashSet<Patch>();
        foreach (var patch in patches.Values.SelectMany(p => p)) Check(patch, checkedPatches, []);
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
            if (colon < 0) throw new FormatException("a ':' is missing after the name and settings of the sound");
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

    /// <summary>Checks a patch and all patches that it uses.</summary>
    /// <param name="patch">The patch to check.</param>
    /// <param name="sound">Patches that have already been checked. This method adds to them.</param>
    /// <param name="users">
    /// Patches that use this one, directly or indirectly. If this patch used any of them, playing it would never end.
    /// </param>
    private void Check(Patch patch, HashSet<Patch> sound, HashSet<Patch> users)
    {
        if (sound.Contains(patch)) return;

        users.Add(patch);
        foreach (var layer in patch.Layers)
        {
            if (layer.Source == "body" && !materials.ContainsKey(layer.Name))
            {
                throw layer.Line.CreateError($"no material is called '{layer.Name}'");
            }
            if (layer.Source != "use") continue;

            if (!patches.TryGetValue(layer.Name, out var used))
            {
                throw layer.Line.CreateError($"no sound or instrument is called '{layer.Name}'");
            }
            if (used.Any(users.Contains)) throw layer.Line.CreateError($"'{layer.Name}' uses itself");
            foreach (var version in used) Check(version, sound, users);
        }

        users.Remove(patch);
        sound.Add(patch);
    }
}
