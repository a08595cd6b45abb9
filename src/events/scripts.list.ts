/** The script engine, then conversations. */
import './talks/luaFunctions';
import './triggers/QuestScriptManager';
import './talks/Conversation';
import './talks/NpcConversation';
