using System.Text.Json;

namespace Kelthorn.Tools.Content;

/// <summary>Line numbers of the values in a JSON file. Values are identified by paths such as "$.Levels[3].Icon".</summary>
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
            int start = (int)reader.TokenStartIndex;
            line += json[at..start].Count((byte)'\n');
            at = start;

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

    /// <summary>
    /// Returns the line number of a value. If the file doesn't contain the value, returns the line of the enclosing object or list.
    /// </summary>
    public int this[string path]
    {
        get
        {
            if (lines.TryGetValue(path, out int line)) return line;
            int end = path.LastIndexOfAny(['.', '[']);
            return end > 0 ? this[path[..end]] : 1;
        }
    }
}
