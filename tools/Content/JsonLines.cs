using System.Text.Json;

namespace Kelthorn.Tools.Content;

/// <summary>Where in a JSON file each value stands, by its path: "$.Levels[3].Icon".</summary>
internal sealed class JsonLines
{
    private readonly Dictionary<string, int> lines = [];

    public JsonLines(ReadOnlySpan<byte> json)
    {
        var reader = new Utf8JsonReader(json, new() { CommentHandling = JsonCommentHandling.Skip });
        int line = 1, at = 0;
        Stack<(string Path, int Index)> lists = [];
        string path = "$";
        while (reader.Read())
        {
            line += json[at..(int)reader.TokenStartIndex].Count((byte)'\n');
            at = (int)reader.TokenStartIndex;
            switch (reader.TokenType)
            {
                case JsonTokenType.PropertyName:
                    path = $"{lists.Peek().Path}.{reader.GetString()}";
                    break;
                case JsonTokenType.EndArray or JsonTokenType.EndObject:
                    lists.Pop();
                    break;
                default:
                    if (lists.TryPeek(out var list) && list.Index >= 0)
                    {
                        path = $"{list.Path}[{list.Index}]";
                        lists.Pop();
                        lists.Push((list.Path, list.Index + 1));
                    }
                    lines.TryAdd(path, line);
                    if (reader.TokenType == JsonTokenType.StartArray) lists.Push((path, 0));
                    if (reader.TokenType == JsonTokenType.StartObject) lists.Push((path, -1));
                    break;
            }
        }
    }

    /// <summary>Of the value, or of what it belongs to if the file leaves it out.</summary>
    public int this[string path] => lines.TryGetValue(path, out int line) ? line : path.LastIndexOfAny(['.', '[']) is var end and > 0 ? this[path[..end]] : 1;
}
